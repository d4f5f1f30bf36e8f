export { OnramperStatusLayout as default } from "@/features/ramp/layouts";
