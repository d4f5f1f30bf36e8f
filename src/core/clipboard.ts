import { copyText } from "@/device/clipboard";

export const copyToClipboard = copyText;
