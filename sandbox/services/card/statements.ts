import { randomUUID } from "node:crypto";
import { day } from "../../clock";
import { cursorPage } from "../../paging";
import type { Person } from "../../people";
import { ok, Refusal, Reply, type Call, type World } from "../../world";
import { signedIn } from "../session";
import { centsOf, type Entry } from "./history";
import ledger from "./ledger";
import { pdfOf } from "./pdf";

interface Statement {
  id: string;
  person: Person;
  startAt: string;
  endAt: string;
  createdAt: number;
  transactionCount: number;
  pdf: Buffer;
  /** Stands in the download address in place of a signature. */
  storageKey: string;
  fails: boolean;
  isDownloaded?: boolean;
}

const BUILD_TIME = 3_000;
const KEPT_FOR = 7 * day;
const path = "/backend/vevozavo/transactions/history-pdf-requests";

function lineOf({ at, type, units, merchant, isDeclined }: Entry) {
  const cents = centsOf(type === "spend" ? -units : units);
  const title = merchant ?? (cents > 0 ? "Deposit" : "Withdrawal");
  return [
    new Date(at).toISOString().slice(0, 10),
    title.slice(0, 42).padEnd(42),
    (cents / 100).toFixed(2).padStart(10),
    isDeclined ? "declined" : "",
  ].join("  ");
}

/** Card statements, which take a few seconds to build, and the storage that serves them. */
const service = (world: World) => {
  const statements: Statement[] = [];
  const settings = { failsNext: false };

  function statusOf({ createdAt, fails, isDownloaded }: Statement) {
    const age = world.clock.now() - createdAt;
    if (age < BUILD_TIME) return age < BUILD_TIME / 3 ? "PENDING" : "PROCESSING";
    if (fails) return "FAILED";
    if (age > KEPT_FOR) return "EXPIRED";
    return isDownloaded ? "DOWNLOADED" : "GENERATED";
  }

  const isReady = (statement: Statement) => /GENERATED|DOWNLOADED/.test(statusOf(statement));
  const fileNameOf = ({ endAt }: Statement) => `zorvi-statement-${endAt.slice(0, 10)}.pdf`;

  function recordOf(statement: Statement) {
    const { id, startAt, endAt, transactionCount, pdf } = statement;
    const status = statusOf(statement);
    const createdAt = new Date(statement.createdAt).toISOString();
    return {
      ...{ id, status, startAt, endAt, transactionCount, createdAt, updatedAt: createdAt },
      ...(isReady(statement) && { fileName: fileNameOf(statement), fileSize: pdf.length }),
      errorMessage: status === "FAILED" ? "The card platform did not answer in time." : null,
    };
  }

  function request(person: Person, startAt: string, endAt: string) {
    const entries = world
      .use(ledger)
      .entriesOf(person)
      .filter(({ at }) => at >= Date.parse(startAt) && at <= Date.parse(endAt));
    const heading = [
      "Zorvi card statement",
      `${person.firstName} ${person.lastName}`,
      `${startAt.slice(0, 10)} to ${endAt.slice(0, 10)}, in US dollars`,
      "",
    ];
    const statement = {
      id: randomUUID(),
      person,
      startAt,
      endAt,
      createdAt: world.clock.now(),
      transactionCount: entries.length,
      pdf: pdfOf([...heading, ...entries.map(lineOf)]),
      storageKey: randomUUID(),
      fails: settings.failsNext,
    };
    settings.failsNext = false;
    statements.unshift(statement);
    return statement;
  }

  function ownStatements(call: Call) {
    const { id } = signedIn(world, call);
    return statements.filter(({ person }) => person.id === id);
  }

  function named(call: Call) {
    const statement = ownStatements(call).find(({ id }) => id === call.params.id);
    if (!statement) throw new Refusal(404, "Statement request not found");
    return statement;
  }

  return {
    settings,
    request,
    routes: {
      [`POST ${path}`]: (call: Call) => {
        const person = signedIn(world, call);
        const { startAt, endAt, type } = call.body ?? {};
        if (!(Date.parse(startAt) < Date.parse(endAt))) throw new Refusal(400, "Invalid period");
        if (!Array.isArray(type) || type.length === 0) throw new Refusal(400, "type is required");
        return ok(recordOf(request(person, startAt, endAt)));
      },

      [`GET ${path}`]: (call: Call) =>
        ok(cursorPage(ownStatements(call).map(recordOf), call.query)),

      [`GET ${path}/:id`]: (call: Call) => ok(recordOf(named(call))),

      [`GET ${path}/:id/download`]: (call: Call) => {
        const statement = named(call);
        if (!isReady(statement)) throw new Refusal(409, "The statement is not available");
        statement.isDownloaded = true;
        return ok({
          requestId: statement.id,
          fileName: fileNameOf(statement),
          downloadUrl: `http://${call.headers.host}/statements/${statement.storageKey}`,
        });
      },

      "GET /statements/:key": ({ params, headers }: Call) => {
        const statement = statements.find(({ storageKey }) => storageKey === params.key);
        // A signed address takes no second kind of authorisation.
        if (headers.authorization) return new Reply(400, "InvalidArgument");
        if (!statement || !isReady(statement)) return new Reply(403, "AccessDenied");
        return new Reply(200, statement.pdf, { "content-type": "application/pdf" });
      },
    },
  };
};

export default service;
