import { useState } from "react";
import { isSolanaChainId, type ChainId } from "@/wallet/chains";
import {
  isAddressOn,
  walletOn,
  type TransferRecipient,
  type UserWallet,
} from "../recipient/recipient";
import { useSearchUser } from "../recipient/userSearch";

/** What the route may say about the recipient. A link can only name an e-mail address. */
export interface RecipientParams {
  prefillEmail?: string;
  email?: string;
  /** "true" where the recipient was confirmed before, and can't be changed. */
  fromScan?: string;
  username?: string;
  baseAddress?: string;
  solanaAddress?: string;
  /** "true" where the caller has looked the recipient up. */
  verified?: string;
}

/** Who gets the money, with their address on the chain of the moment. */
export function useSendRecipient(params: RecipientParams, chainId: ChainId) {
  const email = params.prefillEmail ?? params.email ?? "";
  const isFixed = params.fromScan === "true";
  const [text, setText] = useState(email);
  const [selected, select] = useState<TransferRecipient>();

  const [prefilled, setPrefilled] = useState(email);
  if (prefilled !== email) {
    setPrefilled(email);
    if (email) {
      setText(email);
      // The field would name one person, and the money go to another.
      select(undefined);
    }
  }

  const known: UserWallet[] = [];
  if (params.baseAddress) known.push({ chain: "BASE_MAINNET", address: params.baseAddress });
  if (params.solanaAddress) known.push({ chain: "SOLANA", address: params.solanaAddress });
  const isAsked = isFixed && params.verified !== "true" && known.length === 0;
  const { data: user } = useSearchUser(isAsked ? email : "");

  function chosen(): TransferRecipient | undefined {
    if (!isFixed) return selected;
    const wallets = known.length > 0 ? known : (user?.wallets ?? []);
    if (wallets.length === 0) return undefined;
    return {
      type: "email",
      address: "",
      username: user?.username ?? params.username,
      email: user?.email ?? email,
      wallets,
    };
  }

  const person = chosen();
  const address = text.trim();
  const recipient: TransferRecipient | undefined = person
    ? {
        ...person,
        address: person.wallets?.length ? walletOn(chainId, person.wallets) : person.address,
      }
    : !isFixed && isAddressOn(isSolanaChainId(chainId), address)
      ? { type: "address", address }
      : undefined;
  return { isFixed, text, setText, select, recipient };
}
