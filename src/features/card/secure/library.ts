// Random bytes must be in place before these libraries load, because they look for them only once.
import "@/device/random";

export { gcm } from "@noble/ciphers/aes";
export { bytesToUtf8, hexToBytes, utf8ToBytes } from "@noble/ciphers/utils";
export { sha1 } from "@noble/hashes/legacy";
export { mgf1, OAEP } from "micro-rsa-dsa-dh/rsa.js";
