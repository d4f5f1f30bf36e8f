export { MyDrawsScreen as default } from "@/features/home/play/MyDrawsScreen";
