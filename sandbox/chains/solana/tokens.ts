import {
  ACCOUNT_SIZE,
  AccountLayout,
  getAssociatedTokenAddressSync,
  MINT_SIZE,
  MintLayout,
  TOKEN_2022_PROGRAM_ID,
  TOKEN_PROGRAM_ID,
} from "@solana/spl-token";
import { PublicKey } from "@solana/web3.js";
import type { Token } from "../networks";
import type { Engine } from "./engine";

const nobody = PublicKey.default;

export const mintOf = (token: Token) => new PublicKey(token.address);

export const programOf = ({ token2022 }: Token) =>
  token2022 ? TOKEN_2022_PROGRAM_ID : TOKEN_PROGRAM_ID;

export const tokenAccountOf = (token: Token, owner: PublicKey) =>
  getAssociatedTokenAddressSync(mintOf(token), owner, true, programOf(token));

/** Writes a mint account. The holders' token accounts are written separately. */
export function placeMint(engine: Engine, token: Token, supply: bigint) {
  const data = Buffer.alloc(MINT_SIZE);
  MintLayout.encode(
    {
      mintAuthorityOption: 0,
      mintAuthority: nobody,
      supply,
      decimals: token.decimals,
      isInitialized: true,
      freezeAuthorityOption: 0,
      freezeAuthority: nobody,
    },
    data,
  );
  engine.place(mintOf(token), programOf(token), data);
}

export function placeTokenAccount(
  engine: Engine,
  token: Token,
  owner: PublicKey,
  amount = 0n,
  address = tokenAccountOf(token, owner),
) {
  const data = Buffer.alloc(ACCOUNT_SIZE);
  AccountLayout.encode(
    {
      mint: mintOf(token),
      owner,
      amount,
      delegateOption: 0,
      delegate: nobody,
      state: 1,
      isNativeOption: 0,
      isNative: 0n,
      delegatedAmount: 0n,
      closeAuthorityOption: 0,
      closeAuthority: nobody,
    },
    data,
  );
  engine.place(address, programOf(token), data);
}
