export { ForceUpdateScreen as default } from "@/shell/updates/ForceUpdateScreen";
