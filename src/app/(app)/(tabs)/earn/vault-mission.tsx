export { VaultMissionScreen as default } from "@/features/earn/vault/VaultMissionScreen";
