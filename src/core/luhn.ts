/** The checksum of card numbers, which tells them from amounts in base units. Skips all but digits. */
export function passesLuhn(text: string) {
  const digits = [...text.replace(/\D/g, "")].reverse().map(Number);
  const doubled = digits.map((digit, place) => (place % 2 ? digit * 2 : digit));
  return doubled.reduce((sum, value) => sum + (value > 9 ? value - 9 : value), 0) % 10 === 0;
}
