import { appLink } from "../../appLink";
import { escapeHtml, htmlPage } from "../../html";
import { Refusal, Reply, type Call, type World } from "../../world";
import intents from "./intents";
import { cryptoIdOf, saleQueryOf, statusOf, walletsOf, type Order } from "./model";
import orders from "./orders";

const buttons = {
  BUY: { card: "Pay by card", bank: "Pay by bank transfer", declined: "Pay with a declined card" },
  SELL: { bank: "Sell" },
};

const endings: Record<string, string> = {
  pending: "The order is waiting. Finish it on the sandbox's control page.",
  completed: "The order is complete.",
  failed: "The payment was declined.",
};

const closeButton = `<p><button onclick="window.close()">Close</button></p>`;

/** Plays the provider's widget, and the page at the universal link to which a sale returns. */
const service = (world: World) => {
  const { all, start, finish } = world.use(orders);
  const { apiKey, sign } = world.use(intents);
  const find = (query: URLSearchParams) =>
    all().find(({ id }) => id === query.get("partnerContext"));

  function checkedOrder(query: URLSearchParams): Order {
    const wallets = query.get("wallets") ?? "";
    if (query.get("apiKey") !== apiKey) throw new Refusal(401, "The API key is not valid");
    if (query.get("signature") !== sign(wallets)) {
      throw new Refusal(401, "The signature does not match the wallets");
    }
    const order = find(query);
    const isSale = order?.type === "SELL";
    const fits =
      order &&
      wallets === walletsOf(order) &&
      query.get("mode") === order.type.toLowerCase() &&
      query.get(isSale ? "sell_onlyCryptos" : "onlyCryptos") === cryptoIdOf(order) &&
      (!isSale || query.has("offrampCashoutRedirectUrl"));
    if (!fits) throw new Refusal(400, "The parameters do not fit the partner context");
    return order;
  }

  function form(order: Order, query: URLSearchParams, problem = "") {
    const isSale = order.type === "SELL";
    const available = query.get("sell_maxAvailableCrypto");
    const choices = Object.entries(buttons[order.type]).map(
      ([value, label]) => `<button name="method" value="${value}">${label}</button>`,
    );
    return htmlPage(
      isSale ? "Sell USDC" : "Buy USDC",
      `${problem && `<p role="status">${escapeHtml(problem)}</p>`}
<ul><li>The sandbox stands in for the provider, whose fee is 1%.<li>Wallet: ${walletsOf(order)}
${available ? `<li>Available: ${escapeHtml(available)} USDC` : ""}</ul>
<form method="post"><label>Amount in ${isSale ? "USDC" : "USD"}
<input name="amount" inputmode="decimal" value="${isSale ? 20 : 50}"></label>${choices.join("")}</form>
${closeButton}`,
    );
  }

  async function submit(order: Order, { query, bytes }: Call) {
    const fields = new URLSearchParams(bytes.toString());
    const amount = fields.get("amount") ?? "";
    const method = fields.get("method");
    if (Number(amount) > Number(query.get("sell_maxAvailableCrypto") ?? Infinity)) {
      throw new Refusal(400, "That is more than is available");
    }
    start(order, amount, method === "bank" ? "bank transfer" : "card");
    if (order.type === "SELL") {
      const link = new URLSearchParams(saleQueryOf(order));
      return new Reply(303, "", { location: `${query.get("offrampCashoutRedirectUrl")}?${link}` });
    }
    if (method !== "bank") await finish(order, method === "card" ? "completed" : "failed");
    return htmlPage("Buy USDC", `<p role="status">${endings[statusOf(order)]}</p>${closeButton}`);
  }

  async function widget(call: Call) {
    let order: Order | undefined;
    try {
      order = checkedOrder(call.query);
      return call.method === "POST" ? await submit(order, call) : form(order, call.query);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      if (order) return form(order, call.query, error.message);
      return htmlPage("Something is wrong", `<p>${error.message}</p>`, error.status);
    }
  }

  /** No phone treats the sandbox's address as a universal link, so this page hands the link on. */
  function returnToApp({ path, query }: Call) {
    const link = `${path}?${query}`;
    const origin = find(query)?.appOrigin;
    const href = origin ? `${origin}/dl${link}` : appLink(world, link);
    return htmlPage(
      "Send your USDC",
      `<p><a href="${escapeHtml(href)}">Continue in Zorvi</a></p>
<script>opener?.postMessage({ appLink: location.pathname + location.search }, "*")</script>`,
    );
  }

  return {
    routes: {
      "GET /onramper": widget,
      "POST /onramper": widget,
      "GET /offramp/payment": returnToApp,
    },
  };
};

export default service;
