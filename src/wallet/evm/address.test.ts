import { isAddress } from "viem";
import { isValidEvmAddress } from "./address";

const known = "0x833589fCD6eDb6E08f4c7C32D4f71b54bdA02913";

test.each([
  [known, true],
  [known.toLowerCase(), true],
  [known.replace("fCD", "fcD"), false],
  [known.toUpperCase().replace("0X", "0x"), false],
  [known.replace("0x", "0X"), false],
  [` ${known}`, false],
  [known.slice(0, -1), false],
  [`${known}0`, false],
  [known.replace("8", "g"), false],
  ["", false],
])("%s: %s", (text, isValid) => {
  expect(isValidEvmAddress(text)).toBe(isValid);
  expect(isAddress(text)).toBe(isValid);
});
