export { DebugerScreen as default } from "@/features/debug/DebugerScreen";
