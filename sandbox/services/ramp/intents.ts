import { createHmac, randomBytes } from "node:crypto";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import { addressOn } from "../vaults";
import { intentOf, transactionStatusOf, walletsOf } from "./model";
import orders from "./orders";

const flags = ["paramsChecked", "transactionSent", "paymentCheck"];

/** The backend's record of each order, and the keys that it shares with the provider. */
const service = (world: World) => {
  const { all, open } = world.use(orders);
  const apiKey = `pk_sandbox_${randomBytes(12).toString("hex")}`;
  const secret = randomBytes(32);
  const sign = (wallets: string) => createHmac("sha256", secret).update(wallets).digest("hex");

  function ownOrder(call: Call) {
    const person = signedIn(world, call);
    const order = all().find(({ id }) => id === call.params.id);
    if (order?.person !== person) throw new Refusal(404, "Intent not found");
    return order;
  }

  return {
    apiKey,
    sign,
    routes: {
      "POST /backend/v1/onramper/get-partner-context": (call: Call) => {
        const person = signedIn(world, call);
        const { type, wallets } = call.body ?? {};
        if (type !== "BUY" && type !== "SELL") throw new Refusal(400, "type must be BUY or SELL");
        const chain = (["base", "solana"] as const).find(
          (name) => wallets === `usdc_${name}:${addressOn(name, person)}`,
        );
        if (!chain)
          throw new Refusal(400, "wallets must name a crypto and your own address for it");
        const order = open(person, type, chain);
        order.appOrigin = call.headers["origin"];
        return ok({ partnerContext: order.id, apiKey, signature: sign(walletsOf(order)) });
      },
      "GET /backend/v1/onramper/intents": (call: Call) => {
        const person = signedIn(world, call);
        const mode = call.query.get("mode")?.toUpperCase();
        const reportedOnly = call.query.get("filterIntentWithoutWebhook") === "true";
        const items = all()
          .filter((order) => order.person === person && (!mode || order.type === mode))
          .filter(({ webhooks }) => !reportedOnly || webhooks.length > 0);
        return ok({ items: items.map(intentOf) });
      },
      "GET /backend/v1/onramper/intents/:id": (call: Call) => ok(intentOf(ownOrder(call))),
      "GET /backend/v1/onramper/intents/:id/transaction-status": (call: Call) => {
        const order = ownOrder(call);
        if (!order.trade) throw new Refusal(404, "Transaction not found");
        return ok(transactionStatusOf(order, order.trade));
      },
      "PATCH /backend/v1/onramper/intents/:id/offramp-details": (call: Call) => {
        const order = ownOrder(call);
        for (const [name, value] of Object.entries(call.body ?? {})) {
          const type = flags.includes(name) ? "boolean" : "string";
          if (typeof value !== type) throw new Refusal(400, `${name} must be a ${type}`);
        }
        order.offrampDetails = { ...order.offrampDetails, ...call.body };
        order.updatedAt = world.clock.now();
        return ok(intentOf(order));
      },
    },
  };
};

export default service;
