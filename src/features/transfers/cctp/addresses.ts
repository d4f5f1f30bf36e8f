import type { PublicKey } from "@solana/web3.js";
import { toHex } from "@/device/bytes";
import { loadSolana } from "@/wallet/libraries";

/*
 * CCTP's 32-byte address format, and the program-derived addresses (PDAs) of its Solana programs.
 */

export function evmAddressToBytes32(address: string): Uint8Array {
  const text = address.toLowerCase();
  if (!/^0x[\da-f]{40}$/.test(text)) throw new Error(`Invalid EVM address: ${address}`);
  return hexToBytes(text.slice(2).padStart(64, "0"));
}

export const hexToBytes = (hex: string) =>
  Uint8Array.from(hex.replace(/^0x/i, "").match(/[\da-f]{2}/gi) ?? [], (pair) =>
    Number.parseInt(pair, 16),
  );

export async function solanaAddressToBytes32(address: string): Promise<`0x${string}`> {
  const { PublicKey } = await loadSolana();
  return `0x${toHex(new PublicKey(address).toBytes())}`;
}

type Seed = string | PublicKey | Uint8Array;

async function deriver(program: string) {
  const { PublicKey } = await loadSolana();
  const id = new PublicKey(program);
  const bytesOf = (seed: Seed) =>
    typeof seed === "string"
      ? new TextEncoder().encode(seed)
      : seed instanceof PublicKey
        ? seed.toBytes()
        : seed;
  return (...seeds: Seed[]) => PublicKey.findProgramAddressSync(seeds.map(bytesOf), id)[0];
}

interface CctpPrograms {
  tokenMessengerMinterProgramId: string;
  messageTransmitterProgramId: string;
}

/** The PDAs that burn and claim share. Domains appear in the seeds as decimal text. */
async function deriveCommonPdas(
  { tokenMessengerMinterProgramId, messageTransmitterProgramId }: CctpPrograms,
  usdcMint: string,
  remoteDomain: number,
) {
  const { PublicKey } = await loadSolana();
  const minter = await deriver(tokenMessengerMinterProgramId);
  const transmitter = await deriver(messageTransmitterProgramId);
  return {
    tokenMessengerPda: minter("token_messenger"),
    tokenMinterPda: minter("token_minter"),
    localTokenPda: minter("local_token", new PublicKey(usdcMint)),
    messageTransmitterPda: transmitter("message_transmitter"),
    remoteTokenMessengerPda: minter("remote_token_messenger", String(remoteDomain)),
  };
}

export async function deriveDepositForBurnPdas(
  programs: CctpPrograms,
  usdcMint: string,
  destinationDomain: number,
) {
  const derive = await deriver(programs.tokenMessengerMinterProgramId);
  return {
    ...(await deriveCommonPdas(programs, usdcMint, destinationDomain)),
    senderAuthorityPda: derive("sender_authority"),
  };
}

export async function deriveReceiveMessagePdas(
  programs: CctpPrograms,
  {
    sourceDomain,
    sourceUsdc,
    usdcMint,
  }: { sourceDomain: number; sourceUsdc: string; usdcMint: string },
) {
  const { PublicKey } = await loadSolana();
  const minter = await deriver(programs.tokenMessengerMinterProgramId);
  const transmitter = await deriver(programs.messageTransmitterProgramId);
  const remoteMintKey = new PublicKey(evmAddressToBytes32(sourceUsdc));
  return {
    ...(await deriveCommonPdas(programs, usdcMint, sourceDomain)),
    remoteMintKey,
    tokenPairPda: minter("token_pair", String(sourceDomain), remoteMintKey),
    custodyPda: minter("custody", new PublicKey(usdcMint)),
    messageTransmitterAuthorityPda: transmitter(
      "message_transmitter_authority",
      new PublicKey(programs.tokenMessengerMinterProgramId),
    ),
  };
}

/** This account exists once the message with this nonce has been received. */
export const deriveUsedNoncePda = async (messageTransmitterProgramId: string, nonce: string) =>
  (await deriver(messageTransmitterProgramId))("used_nonce", hexToBytes(nonce));

export const deriveEventAuthority = async (program: string) =>
  (await deriver(program))("__event_authority");

/** CCTP refuses to burn for an owner whose denylist account exists. */
export const deriveDenylistPda = async (tokenMessengerMinterProgramId: string, owner: PublicKey) =>
  (await deriver(tokenMessengerMinterProgramId))("denylist_account", owner);
