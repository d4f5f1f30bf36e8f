import { useState } from "react";
import { isSolanaChainId, type ChainId } from "@/wallet/chains";
import {
  confirmedRecipient,
  isAddressOn,
  walletOn,
  withoutBlanks,
  type TransferRecipient,
} from "../recipient/recipient";
import { useSearchUser } from "../recipient/userSearch";

/** Anyone can write a URL, so the route never supplies a name or a wallet: only an e-mail to look up. */
export interface RecipientParams {
  prefillEmail?: string;
  email?: string;
  /** "true" when the user has confirmed the recipient already and can't change it. */
  fromScan?: string;
}

/** Who gets the money, with their address on the selected chain. */
export function useSendRecipient(params: RecipientParams, chainId: ChainId) {
  const email = [params.prefillEmail, params.email].find((text) => text?.includes("@")) ?? "";
  const [text, setText] = useState(email);
  const [selected, select] = useState<TransferRecipient>();

  const [prefilled, setPrefilled] = useState(email);
  if (prefilled !== email) {
    setPrefilled(email);
    if (email) {
      setText(email);
      // Otherwise the field would name one person while the money goes to another.
      select(undefined);
    }
  }

  const isFromScan = params.fromScan === "true" && email !== "";
  const handedOver = confirmedRecipient.useTaken();
  const confirmed = isFromScan && handedOver?.email === email ? handedOver.user : undefined;
  const search = useSearchUser(isFromScan && !confirmed ? email : "");
  const user = confirmed ?? search.data;

  // When the lookup fails, the input field takes over, because it can explain and retry.
  const [hasLookupFailed, setLookupFailed] = useState(false);
  if (!hasLookupFailed && (search.isError || search.data === null)) setLookupFailed(true);
  const isFixed = isFromScan && !hasLookupFailed;

  const scanned: TransferRecipient | undefined = user
    ? {
        type: "email",
        address: "",
        username: user.username,
        email: user.email ?? email,
        wallets: user.wallets,
      }
    : undefined;
  const person = isFixed ? scanned : selected;
  const address = withoutBlanks(text);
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
