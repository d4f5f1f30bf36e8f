import "@/device/random";

/** From the system's secure source, fit for keys and challenges. */
export const randomBytes = (count: number) => crypto.getRandomValues(new Uint8Array(count));
