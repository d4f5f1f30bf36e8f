export { CardAgreementsUS as default } from "@/features/card/activation/AgreementsScreens";
