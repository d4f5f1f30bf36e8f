export { DocumentUploadPage as default } from "@/features/card-application/pictures/DocumentUploadPage";
