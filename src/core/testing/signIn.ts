import keys from "../../../sandbox/services/keys";
import session from "../../../sandbox/services/session";
import type { Sandbox } from "../../../sandbox/server";
import { walletOf } from "../../../sandbox/keys";
import { KeyService } from "../keys/keyService";
import { tokenManager } from "../session/tokenManager";

/** Signs a person in at the backend and at the key service, and gives the means to sign with their addresses. */
export async function signIn({ world }: Sandbox, username: string) {
  const person = world.people.find((one) => one.username.startsWith(username))!;
  await tokenManager.setCredentials(world.use(session).signIn(person));
  const items = new Map<string, string>();
  const service = new KeyService({
    getItem: async (key) => items.get(key) ?? null,
    setItem: async (key, value) => void items.set(key, value),
    removeItem: async (key) => void items.delete(key),
  });
  const publicKey = await service.createSessionKeyPair();
  await service.storeSession(world.use(keys).openSession(person, publicKey));
  const { ethereum, solana } = walletOf(person.id);
  return { person, service, evm: ethereum.address, solana: solana.address };
}
