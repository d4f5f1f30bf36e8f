// The curve P-256: y² = x³ - 3x + b, modulo p.
const p = 0xffffffff00000001000000000000000000000000ffffffffffffffffffffffffn;
const b = 0x5ac635d8aa3a93e7b3ebbd55769886bc651d06b0cc53b0f63bce3c3e27d2604bn;

const remainder = (number: bigint) => ((number % p) + p) % p;

/** Because p ≡ 3 (mod 4), the square root is the power (p + 1) / 4. */
function rootOf(square: bigint) {
  let [root, power] = [1n, square];
  for (let rest = (p + 1n) / 4n; rest > 0n; rest /= 2n) {
    if (rest % 2n === 1n) root = (root * power) % p;
    power = (power * power) % p;
  }
  return root;
}

/** Returns the uncompressed public key in hex: "04", X and Y. */
export function uncompressP256PublicKey(publicKey: string): string {
  const key = publicKey.toLowerCase();
  const isWhole = /^04[\da-f]{128}$/.test(key);
  if (!isWhole && !/^0[23][\da-f]{64}$/.test(key)) throw new Error("Not a P-256 public key");

  const xText = key.slice(2, 66);
  const x = BigInt(`0x${xText}`);
  const square = remainder(x * x * x - 3n * x + b);
  const root = rootOf(square);
  // A compressed key's prefix gives Y's parity; an uncompressed key ends with Y itself.
  const isOdd = BigInt(`0x${isWhole ? key : key.slice(0, 2)}`) % 2n;
  const y = root % 2n === isOdd ? root : p - root;
  const whole = `04${xText}${y.toString(16).padStart(64, "0")}`;

  const isPoint = x < p && (root * root) % p === square;
  if (!isPoint || (isWhole && whole !== key)) throw new Error("Not a P-256 public key");
  return whole;
}
