import { logger } from "@/core/logger";
import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";
import { toast } from "@/ui/toast/toast";
import { useRefreshBalances } from "@/wallet/balances/refresh";
import { MINTED_DOLLARS, useMintMockUSD } from "./mint";
import { shortHash } from "./rules";

const log = logger.child({ component: "MintButton" });

/** Gives a developer test dollars to top the card up with. */
export function MintButton({ onMinted }: { onMinted: () => unknown }) {
  const refreshBalances = useRefreshBalances();
  const { mint, isEnabled, isLoading, scwAddress } = useMintMockUSD({
    onSuccess(hash) {
      const title = `Successfully minted $${MINTED_DOLLARS} mock USD`;
      toast.success(title, `Transaction: ${shortHash(hash)}`);
      if (scwAddress) void refreshBalances(scwAddress);
      onMinted();
    },
    onError: ({ message }) => toast.error("Mint failed", message),
  });

  function press() {
    if (!isEnabled) return log.warn("Cannot mint: wallet not initialized");
    mint().catch((error: unknown) => log.error("Mint error", error));
  }

  return (
    <LoaderButton variant="outline" disabled={!isEnabled} loading={isLoading} onPress={press}>
      <Text>{`Mint $${MINTED_DOLLARS} Mock rUSD (Dev)`}</Text>
    </LoaderButton>
  );
}
