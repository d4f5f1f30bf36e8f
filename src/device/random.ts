import { getRandomValues, randomUUID } from "expo-crypto";

// Key and chain libraries take their randomness from where a browser has it. They look for it while
// they load, so this module has to be imported before them.
globalThis.crypto ??= { getRandomValues, randomUUID } as unknown as Crypto;
