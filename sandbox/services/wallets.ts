import { fromUnits, networks, type ChainName } from "../chains/networks";
import type { ChainTransfer } from "../chains/transfers";
import { action, PERSON } from "../control/actions";
import { Refusal, type World } from "../world";
import addresses, { normalAddress } from "./addresses";
import base from "./base";
import indexer from "./indexer";
import solana from "./solana";
import { addressOn } from "./vaults";

/** Money that arrives in people's wallets: emits `moneyReceived`, and sends some from the control page. */
const service = (world: World) => {
  const network = networks[world.network];
  const chains = { base: world.use(base), solana: world.use(solana) };
  const names: ChainName[] = ["base", "solana"];
  /** A wallet that pays and receives in one transaction made a swap, which is no income. */
  const payers = new Set<string>();

  async function announce(chain: ChainName, transfer: ChainTransfer) {
    const { transactionHash, from, to } = transfer;
    if (!from || !to) return;
    payers.add(`${transactionHash} ${from}`);
    // A chain reports all transfers of a transaction in one tick.
    await Promise.resolve();
    const recipient = world.use(addresses).ownerOf(to);
    const token = network[chain].tokens.find(
      ({ address }) => normalAddress(address) === transfer.token,
    );
    if (!recipient || !("person" in recipient) || !token) return;
    if (payers.has(`${transactionHash} ${to}`)) return;
    world.events.emit("moneyReceived", {
      person: recipient.person,
      symbol: token.symbol,
      amount: fromUnits(transfer.amount, token.decimals),
      sender: world.use(addresses).ownerOf(from),
      flags: world.use(indexer).flagsOf(transfer),
      transfer,
    });
  }
  for (const chain of names) {
    chains[chain].onTransfer((transfer) => world.background(() => announce(chain, transfer)));
  }

  const tokens = names.flatMap((chain) =>
    network[chain].tokens.map(({ symbol }) => `${symbol} on ${chain}`),
  );

  return {
    controls: {
      title: "Wallets",
      actions: [
        action("Send money", { person: PERSON, amount: "100", token: tokens }, async (values) => {
          const { person, amount, token } = values;
          if (!/^\d+(\.\d+)?$/.test(amount)) throw new Refusal(400, "amount must be a number");
          const [symbol, chain] = token.split(" on ") as [string, ChainName];
          await chains[chain].fund(addressOn(chain, person), symbol, amount);
          return `${person.email} received ${amount} ${token}.`;
        }),
      ],
    },
  };
};

export default service;
