export { PlainLayout as default } from "@/shell/PlainLayout";
