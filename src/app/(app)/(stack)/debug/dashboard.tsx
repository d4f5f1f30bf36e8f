export { Dashboard as default } from "@/features/debug/wallet/Dashboard";
