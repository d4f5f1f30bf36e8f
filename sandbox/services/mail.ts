import type { Call, World } from "../world";

interface Email {
  to: string;
  subject: string;
  /** What the reader has to type into the app. */
  code?: string;
}

const sameAddress = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

const summaryOf = ({ to, subject, code }: Email) =>
  `Mail to ${to}: ${subject}${code ? ` ${code}` : ""}`;

/** Everybody's inbox. Each email is also printed in the terminal. */
const service = (world: World) => {
  const emails: Email[] = [];
  const inboxOf = (address: string) => emails.filter(({ to }) => sameAddress(to, address));
  return {
    send(email: Email) {
      emails.push(email);
      world.log(summaryOf(email));
    },
    inboxOf,
    /** The code in the newest email to an address that holds one. */
    codeFor: (address: string) => inboxOf(address).findLast(({ code }) => code)?.code ?? "",
    controls: {
      title: "Mail",
      status: () =>
        emails.length === 0
          ? ["No mail yet. Sign-in codes appear here, newest first; reload to see them."]
          : emails.slice(-8).reverse().map(summaryOf),
    },
    routes: {
      "GET /control/mail": ({ query }: Call) => inboxOf(query.get("to") ?? ""),
    },
  };
};

export default service;
