export { OTPAuth as default } from "@/shell/signIn/OTPAuth";
