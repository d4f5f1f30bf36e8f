export { PersonalInfoPage as default } from "@/features/card-application/steps/personal/PersonalInfoPage";
