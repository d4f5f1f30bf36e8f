export { LoadingModal as default } from "@/shell/modals/LoadingModal";
