export { DeepLinkRouter as default } from "@/shell/links/DeepLinkRouter";
