import type { Call, World } from "../world";

interface Letter {
  to: string;
  subject: string;
  /** What the reader has to type into the app. */
  code?: string;
}

const sameAddress = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

/** Everybody's letter box. Whatever the backend mails is printed too. */
const service = (world: World) => {
  const letters: Letter[] = [];
  const lettersTo = (address: string) => letters.filter(({ to }) => sameAddress(to, address));
  return {
    send(letter: Letter) {
      letters.push(letter);
      world.say(`Mail to ${letter.to}: ${letter.subject}${letter.code ? ` ${letter.code}` : ""}`);
    },
    lettersTo,
    /** The code in the newest letter to an address that holds one. */
    codeFor: (address: string) => lettersTo(address).findLast(({ code }) => code)?.code ?? "",
    routes: {
      "GET /control/mail": ({ query }: Call) => lettersTo(query.get("to") ?? ""),
    },
  };
};

export default service;
