export { OnramperDetailScreen as default } from "@/features/ramp/detail/OnramperDetailScreen";
