import keys from "../../../sandbox/services/keys";
import session from "../../../sandbox/services/session";
import type { Sandbox } from "../../../sandbox/server";
import { walletOf } from "../../../sandbox/keys";
import { keyService } from "../keys/keyService";
import { sessionAtom } from "../session/session";
import { tokenManager } from "../session/tokenManager";
import { store } from "../store";

/** Signs a person in at the backend and at the key service, as if this device were theirs. */
export async function signIn({ world }: Sandbox, username: string) {
  const person = world.people.find((one) => one.username.startsWith(username))!;
  await tokenManager.setCredentials(world.use(session).signIn(person));
  store.set(sessionAtom, tokenManager.getCredentials());
  const publicKey = await keyService.createSessionKeyPair();
  await keyService.storeSession(world.use(keys).openSession(person, publicKey));
  const { ethereum, solana } = walletOf(person.id);
  return { person, evm: ethereum.address, solana: solana.address };
}
