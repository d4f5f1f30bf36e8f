import { createListeners } from "../chains/transfers";
import { action } from "../control/actions";
import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";

/** The backend's spot prices, in dollars per whole unit. */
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

  const changes = createListeners<string>();
  function set(asset: string, price: string) {
    prices.set(asset.toUpperCase(), price);
    changes.emit(asset.toUpperCase());
  }

  return {
    priceOf,
    set,
    /** Calls the listener with the asset's symbol in capitals. */
    onChange: changes.add,
    controls: {
      title: "Prices",
      status: () => [[...prices].map(([asset, price]) => `${asset} $${price}`).join(", ")],
      actions: [
        action(
          "Set the price",
          { asset: [...prices.keys()], dollars: "" },
          ({ asset, dollars }) => {
            if (!/^\d+(\.\d{1,6})?$/.test(dollars) || Number(dollars) === 0) {
              throw new Refusal(400, "dollars must be a positive number");
            }
            // The app prices bitcoin under both names.
            for (const name of asset.endsWith("BTC") ? ["BTC", "CBBTC"] : [asset]) {
              set(name, dollars);
            }
          },
        ),
      ],
    },
    routes: {
      "GET /backend/price/spot": (call: Call) => {
        signedIn(world, call);
        return ok({ value: priceOf(call.query.get("asset") ?? "") });
      },
    },
  };
};

export default service;
