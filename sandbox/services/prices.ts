import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";

/** Dollars for one whole unit of an asset, as the backend tells them; tests set them. */
const service = (world: World) => {
  const prices = new Map(
    Object.entries({
      BTC: "60000",
      CBBTC: "60000",
      DAI: "1",
      ETH: "3000",
      GLDX: "380",
      NVDAX: "180",
      RUSD: "1",
      SOL: "150",
      SPYX: "680",
      TSLAX: "400",
      USDC: "1",
      USDT: "1",
    }),
  );

  function priceOf(asset: string): string {
    const price = prices.get(asset.toUpperCase());
    if (!price) throw new Refusal(404, `No price for ${asset}`);
    return price;
  }

  return {
    priceOf,
    set: (asset: string, price: string) => void prices.set(asset.toUpperCase(), price),
    routes: {
      "GET /backend/price/spot": (call: Call) => {
        signedIn(world, call);
        return ok({ value: priceOf(call.query.get("asset") ?? "") });
      },
    },
  };
};

export default service;
