export { AccountSetup as default } from "@/shell/signIn/AccountSetup";
