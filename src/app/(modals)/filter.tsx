export { FilterModal as default } from "@/shell/modals/FilterModal";
