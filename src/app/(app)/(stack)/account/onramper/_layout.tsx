export { OnramperLayout as default } from "@/features/ramp/layouts";
