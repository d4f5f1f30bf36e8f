export { StatusLayout as default } from "@/features/swap/status/StatusLayout";
