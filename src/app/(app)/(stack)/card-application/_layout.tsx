export { CardApplicationLayout as default } from "@/features/card-application/flow/CardApplicationLayout";
