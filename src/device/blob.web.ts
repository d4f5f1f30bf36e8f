export const blobFromFile = async (uri: string): Promise<Blob> => (await fetch(uri)).blob();

export const blobFromBase64 = async (base64: string, type: string): Promise<Blob> =>
  new Blob([Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))], { type });
