export { PlayScreen as default } from "@/features/home/play/PlayScreen";
