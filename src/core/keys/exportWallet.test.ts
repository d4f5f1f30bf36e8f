import { mnemonicToAccount } from "viem/accounts";
import { walletFrom } from "../../../sandbox/keys";
import { sleep } from "../async";
import { useSandbox } from "../testing/sandbox";
import { signIn } from "../testing/signIn";
import { keyService } from "./keyService";

const sandbox = useSandbox();
const path = "/keys/public/v1/submit/export_wallet";

async function firstWallet(username: string) {
  await signIn(sandbox, username);
  while (keyService.getState().walletsState !== "ready") await sleep(10);
  return keyService.getState().wallets[0]!;
}

test("the exported phrase derives the wallet's addresses", async () => {
  const { walletId, accounts } = await firstWallet("ann");
  const phrase = await keyService.exportWallet(walletId);
  expect([mnemonicToAccount(phrase).address, walletFrom(phrase).solana.address]).toEqual(
    accounts.map(({ address }) => address),
  );
});

const foreignBundle = JSON.stringify({ enclaveQuorumPublic: "04ab", data: "", dataSignature: "" });

test.each([
  ["a bundle from another signer", "COMPLETED", /does not match signer key/],
  ["an activity that waits for approval", "CONSENSUS_NEEDED", /did not complete/],
])("%s gives no phrase", async (_, status, message) => {
  const { walletId } = await firstWallet("ann");
  const result = { exportWalletResult: { walletId, exportBundle: foreignBundle } };
  sandbox.fault({
    path,
    status: 200,
    body: { activity: { status: `ACTIVITY_STATUS_${status}`, result } },
  });
  await expect(keyService.exportWallet(walletId)).rejects.toThrow(message);
});

test("the next user can neither receive nor request the previous user's phrase", async () => {
  const { walletId } = await firstWallet("ann");
  const answer = sandbox.hold({ path });
  const late = keyService.exportWallet(walletId).catch((error: Error) => error.message);
  await sleep(0);
  await keyService.clearSession();
  answer();
  expect(await late).toBe("The key session has ended");

  await firstWallet("bo");
  await expect(keyService.exportWallet(walletId)).rejects.toThrow("no wallet found");
});
