/** The ISO 9564-1 format 2 block of a PIN of 4 to 12 digits, as the 16 characters that are encrypted. */
export const formattedPin = (pin: string) => `2${pin.length.toString(16)}${pin}`.padEnd(16, "F");

export const parseFormattedPin = (block: string) => block.slice(2).replace(/F+$/, "");
