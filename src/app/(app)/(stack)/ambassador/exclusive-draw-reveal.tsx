export { ExclusiveDrawRevealScreen as default } from "@/features/ambassador/exclusive/reveal/RevealPage";
