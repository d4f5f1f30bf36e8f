import { networks } from "../chains/networks";
import { walletOf } from "../keys";
import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";

/** Finds the person behind an e-mail address, so that others can send them money. */
const service = (world: World) => {
  /** Everybody's wallets on further chains. */
  const otherWallets: { chain: string; address: string }[] = [];
  const routes = {
    "GET /backend/v1/users/search": (call: Call) => {
      signedIn(world, call);
      const email = call.query.get("email")?.toLowerCase() ?? "";
      if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) {
        throw new Refusal(400, "email must be an email");
      }
      const person = world.people.find((one) => one.email.toLowerCase() === email);
      if (!person) throw new Refusal(404, "User not found");
      if (person.emailSearchDisabled) throw new Refusal(403, "This user can't be found by email");
      const { ethereum, solana } = walletOf(person.id);
      const chains = networks[world.network];
      return ok({
        username: person.username,
        email: person.email,
        avatarUrl: person.avatarUrl ?? "",
        wallets: [
          ...otherWallets,
          { chain: chains.base.backendName, address: ethereum.address },
          { chain: chains.solana.backendName, address: solana.address },
        ],
      });
    },
  };
  return { otherWallets, routes };
};

export default service;
