import { getRandomValues, randomUUID } from "expo-crypto";

// Key and chain libraries look for the global `crypto` while they load, so this module must be
// imported before them.
globalThis.crypto ??= { getRandomValues, randomUUID } as unknown as Crypto;
