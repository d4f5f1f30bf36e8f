/* Bytes as text and back, without `Buffer`, which only comes with the chain libraries. */

/** In lower case, without "0x". */
export const toHex = (bytes: Iterable<number>) =>
  Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");

export const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes));

export const fromBase64 = (text: string) =>
  Uint8Array.from(atob(text), (character) => character.charCodeAt(0));

/** Rewrites base64 in the alphabet for URLs, without padding. */
export const asBase64Url = (base64: string) =>
  base64.replace(/\+/g, "-").replace(/\//g, "_").replace(/=+$/, "");

export const toBase64Url = (bytes: Uint8Array) => asBase64Url(toBase64(bytes));
