import type { walletOf } from "../sandbox/keys";
import base from "../sandbox/services/base";
import solana from "../sandbox/services/solana";
import { openApp, type RunningApp } from "./app";
import { signIn } from "./signIn";

/** Ann's phone, signed in, with both chains started. */
export async function openAnnsPhone() {
  const app = await openApp();
  const { use } = app.sandbox.world;
  await Promise.all([use(base).open(), use(solana).open()]);
  const page = await app.newPhone();
  await signIn(app, page);
  return { app, page };
}

type Wallet = ReturnType<typeof walletOf>;

/** What two wallets hold in USDC, in base units, as the chains say. */
export async function usdcOf({ sandbox }: Pick<RunningApp, "sandbox">, one: Wallet, other: Wallet) {
  const { use } = sandbox.world;
  const onBase = ({ ethereum }: Wallet) => use(base).balanceOf(ethereum.address, "USDC");
  const onSolana = (wallet: Wallet) => use(solana).balanceOf(wallet.solana.address, "USDC");
  return {
    base: await Promise.all([onBase(one), onBase(other)]),
    solana: await Promise.all([onSolana(one), onSolana(other)]),
  };
}
