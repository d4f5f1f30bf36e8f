import "@/device/random";
import { Buffer } from "buffer";

// The chain libraries need Node's `Buffer` while they load, so this module is imported first.
globalThis.Buffer ??= Buffer;
