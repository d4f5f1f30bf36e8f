export { SelfieUploadPage as default } from "@/features/card-application/pictures/SelfieUploadPage";
