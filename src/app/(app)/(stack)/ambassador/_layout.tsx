export { AmbassadorLayout as default } from "@/features/ambassador/AmbassadorLayout";
