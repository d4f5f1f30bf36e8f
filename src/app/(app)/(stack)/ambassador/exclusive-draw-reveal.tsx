export { ExclusiveDaverizuzRevealPage as default } from "@/features/ambassador/exclusive/reveal/RevealPage";
