export { ExclusiveDaverizuzNoPrizePage as default } from "@/features/ambassador/exclusive/reveal/NoPrizePage";
