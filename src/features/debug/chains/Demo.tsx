import { NavigationHeader } from "@/ui/NavigationHeader";
import { Note, Page, Title } from "../widgets";
import { MultiChainBalanceView } from "./balances/MultiChainBalanceView";
import { CctpDemo } from "./cctp/CctpDemo";
import { SolanaSwapDemo } from "./swaps/SolanaSwapDemo";
import { SwapPOC } from "./swaps/SwapPOC";

export function Demo() {
  return (
    <Page header={<NavigationHeader />}>
      <MultiChainBalanceDemo />
    </Page>
  );
}

function MultiChainBalanceDemo() {
  return (
    <>
      <Title>Multi-Chain Architecture Demo</Title>
      <MultiChainBalanceView debug />
      <Note
        tone="info"
        title="About this POC"
        lines={[
          "This demonstrates the multi-chain architecture with full balance fetching for both EVM and Solana chains. Displays native token balances (ETH/SOL) and USDC balances. Addresses are automatically fetched from Turnkey wallet. Tap any balance row to test withdraw functionality.",
        ]}
      />
      <CctpDemo />
      <SolanaSwapDemo />
      <SwapPOC />
    </>
  );
}
