export { SimulationToolPage as default } from "@/features/admin/simulation/SimulationToolPage";
