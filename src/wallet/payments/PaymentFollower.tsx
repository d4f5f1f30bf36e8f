import { useAtomValue } from "jotai";
import { useEffect, useRef } from "react";
import { userIdAtom } from "@/core/session/session";
import { useWalletAddresses } from "../addresses";
import { useRefreshBalances } from "../balances/refresh";
import { followOpenPayments } from "./follower";

/** Follows the signed-in user's open payments. The app's layout mounts it once. */
export function PaymentFollower() {
  const userId = useAtomValue(userIdAtom);
  const refreshBalances = useRefreshBalances();
  const addresses = useWalletAddresses();
  const latestAddresses = useRef(addresses);
  useEffect(() => {
    latestAddresses.current = addresses;
  });

  useEffect(() => {
    if (!userId) return undefined;
    return followOpenPayments(userId, ({ chainId }) => {
      const owner = latestAddresses.current.getAddressForChain(chainId);
      if (owner) void refreshBalances(owner);
    });
  }, [userId, refreshBalances]);
  return null;
}
