export { CardAgreements as default } from "@/features/card/activation/AgreementsScreens";
