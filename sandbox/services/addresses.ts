import { walletOf } from "../keys";
import type { Owner } from "../owners";
import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";

/** Ethereum's addresses may be written in any letter case, Solana's may not. */
export const normalAddress = (address: string) =>
  address.startsWith("0x") ? address.toLowerCase() : address;

function recordOf(owner: Owner, caller: Person) {
  if ("person" in owner) {
    const { username, avatarUrl } = owner.person;
    return { user: { username, avatarUrl: avatarUrl ?? "" } };
  }
  if ("groupId" in owner) {
    const { groupId, shareCode, creatorId } = owner;
    return { luckydraw: { groupId, shareCode, isCreator: creatorId === caller.id } };
  }
  return "record" in owner ? owner.record?.(caller) : {};
}

const service = (world: World) => {
  const owners = new Map<string, Owner>();
  const withWallets = new Set<Person>();

  const register = (address: string, owner: Owner) =>
    void owners.set(normalAddress(address), owner);

  function ownerOf(address: string): Owner | undefined {
    // Somebody may have signed up since the last time.
    for (const person of world.people) {
      if (withWallets.has(person)) continue;
      withWallets.add(person);
      const { ethereum, solana } = walletOf(person.id);
      for (const wallet of [ethereum, solana]) register(wallet.address, { type: "USER", person });
    }
    return owners.get(normalAddress(address));
  }

  const isOn = (chain: string, address: string) =>
    chain.startsWith("BASE") === address.startsWith("0x");

  return {
    ownerOf,
    /** Registers an address's owner, such as the vault of a new draw. */
    register,
    routes: {
      "POST /backend/wallets/address/lookup": (call: Call) => {
        const caller = signedIn(world, call);
        const lookups: unknown = call.body?.lookups;
        if (!Array.isArray(lookups) || lookups.length > 50) {
          throw new Refusal(400, "lookups must be a list of no more than 50");
        }
        const answer = ({ chain, address }: { chain?: string; address: string }) => {
          if (typeof address !== "string") throw new Refusal(400, "address must be a string");
          const owner = ownerOf(address);
          if (!owner || (chain && !isOn(chain, address))) return [];
          return {
            chain,
            address,
            normalizedAddress: normalAddress(address),
            type: owner.type,
            ...recordOf(owner, caller),
          };
        };
        // The backend promises no order, so the results are reversed.
        return ok({ results: lookups.flatMap(answer).reverse() });
      },
    },
  };
};

export default service;
