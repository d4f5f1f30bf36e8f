export { OccupationInfoPage as default } from "@/features/card-application/steps/occupation/OccupationInfoPage";
