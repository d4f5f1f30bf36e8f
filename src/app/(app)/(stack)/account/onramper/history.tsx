export { OnramperHistoryScreen as default } from "@/features/ramp/history/OnramperHistoryScreen";
