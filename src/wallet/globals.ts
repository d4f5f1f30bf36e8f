import "@/device/random";
import { Buffer } from "buffer";

// Chain libraries expect what Node has, and look for it while they load: this module goes before them.
globalThis.Buffer ??= Buffer;
