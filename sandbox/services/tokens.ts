import { networks, type Chain } from "../chains/networks";
import { ok, type Call, type World } from "../world";
import { signedIn } from "./session";

const list = ({ backendName, networkId, tokens }: Chain) => ({
  chain: backendName,
  tokens: tokens.map(({ symbol, displaySymbol, address, decimals, isNative }) => ({
    id: `${networkId}-${symbol}`,
    symbol,
    displaySymbol,
    address,
    decimals,
    isNative,
  })),
});

/** The backend's registry of tokens. It knows the chains of every environment. */
const service = (world: World) => ({
  routes: {
    "GET /backend/tokens/supported": (call: Call) => {
      signedIn(world, call);
      const wanted = call.query.get("chain");
      const chains = Object.values(networks).flatMap(({ base, solana }) => [base, solana]);
      return ok(chains.filter(({ backendName }) => !wanted || wanted === backendName).map(list));
    },
  },
});

export default service;
