export { CreatorTabLayout as default } from "@/features/ambassador/AmbassadorLayout";
