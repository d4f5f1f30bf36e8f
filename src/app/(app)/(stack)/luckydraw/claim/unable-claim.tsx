export { UnableClaimScreen as default } from "@/features/luckydraw/reveal/UnableClaimScreen";
