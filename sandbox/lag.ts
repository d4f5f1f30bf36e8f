import session from "./services/session";
import { Reply, type Call, type SeenRequest, type World } from "./world";

/** How far the replicas, caches and nodes behind the app's reads lag behind its writes. */
export interface Lag {
  /** Reads answer as they would have this many seconds ago. */
  seconds?: number;
  /** 2 makes every second answer to the same question an old one, beginning with the first. */
  every?: number;
  /** Reads answer as they would have when the lag began, until it ends. */
  standsStill?: boolean;
  /** Only reads whose path begins with this lag, such as "/evm". */
  path?: string;
}

interface Answer {
  /** Milliseconds since 1970 on the world's clock. */
  time: number;
  status: number;
  headers: Record<string, string>;
  /** Kept as text, since a handler may return a record that changes later. */
  text: string | undefined;
}

interface Read {
  /** The latest call, since an older one may carry a token that has expired. */
  call: Call;
  /** The oldest answer is what a lagging replica says. */
  answers: Answer[];
  count: number;
}

const nodes = /^\/(evm|solana)\b|\/paymaster-rpc-proxy$/;
const postedReads = /^\/indexer$|campaign-status$|\/address\/lookup$/;
/** Sign-in, and replies that are made for one request only. */
const alwaysPresent = /\/auth\/|\/card\/(secrets|pin|processor-details)$|\/withdrawal-signature$/;
function kindOf({ method, path, body }: Call): "read" | "write" | undefined {
  if (nodes.test(path)) {
    const rpcMethod = String(body?.method);
    if (/send/i.test(rpcMethod)) return "write";
    // A lagging node still gives every transaction a block hash of its own.
    const isRead = /^(eth_)?(get|call)/.test(rpcMethod) && rpcMethod !== "getLatestBlockhash";
    return isRead ? "read" : undefined;
  }
  if (alwaysPresent.test(path)) return undefined;
  if (postedReads.test(path)) return "read";
  if (method !== "GET") return /^\/(backend|onramper)\b/.test(path) ? "write" : undefined;
  return path.startsWith("/backend/") ? "read" : undefined;
}

const namesIn = (text = "") =>
  (text.match(/[\w-]*\d[\w-]*/g) ?? []).filter((name) => name.length >= 10);

/**
 * Lets reads lag without the services knowing. It repeats every read that the app has made right
 * before each write, so it knows what a replica would say that has not heard of the write yet.
 */
export function createLag(
  world: World,
  requests: SeenRequest[],
  handle: (call: Call) => Promise<Reply>,
) {
  let lag: Lag | undefined;
  let begin = 0;
  let beginning: Promise<unknown> | undefined;
  let reads = new Map<string, Read>();
  /** The records and transactions that writes have made since the lag began, and when. */
  let created = new Map<string, number>();

  const replicaTime = () =>
    lag?.standsStill ? begin : world.clock.now() - (lag?.seconds ?? 0) * 1000;

  function callerOf(call: Call) {
    try {
      return world.use(session).personOf(call).id;
    } catch {
      return "";
    }
  }

  function readOf(call: Call): Read {
    const { method, path, query, body } = call;
    // Each of these says when it was asked.
    const withoutTime = (field: string, value: unknown) =>
      field === "timestamp" ? undefined : value;
    const question = JSON.stringify(body && { ...body, id: undefined }, withoutTime);
    const key = [callerOf(call), method, path, query.toString(), question].join(" ");
    const read = reads.get(key) ?? { call, answers: answersBefore(call), count: 0 };
    reads.set(key, read);
    return Object.assign(read, { call });
  }

  /** What a replica says of a record that was created a moment ago. */
  function answersBefore({ path, body }: Call): Answer[] {
    const isNode = nodes.test(path);
    const names = namesIn(isNode ? JSON.stringify(body.params) : path);
    const time = Math.max(...names.map((name) => created.get(name) ?? 0));
    if (!(time > 0)) return [];
    const missing = (status: number, reply: object) => [
      { time, status, headers: {}, text: JSON.stringify(reply) },
    ];
    if (!isNode) return missing(404, { success: false, code: 404, message: "Not found" });
    const reply = { jsonrpc: "2.0", result: null };
    if (/Receipt$|getTransaction/.test(body.method)) return missing(200, reply);
    if (body.method !== "getSignatureStatuses") return [];
    const value = body.params[0].map(() => null);
    return missing(200, { ...reply, result: { context: { slot: 1 }, value } });
  }

  function noteNew(text: string | undefined, told: string) {
    for (const name of namesIn(text)) {
      if (!told.includes(name) && !created.has(name)) created.set(name, world.clock.now());
    }
  }

  async function ask({ call, answers }: Read): Promise<Answer> {
    const { status, headers, body } = await handle(call);
    const answer = { time: world.clock.now(), status, headers, text: JSON.stringify(body) };
    if (status === 401) return answer;
    // The receipt of a user operation is the first to name its transaction.
    const before = nodes.test(call.path) && answers.at(-1)?.text;
    if (before && before !== answer.text) noteNew(answer.text, before);
    answers.push(answer);
    const outdated = answers.findIndex(({ time }) => time >= replicaTime());
    answers.splice(0, Math.max(outdated, 0));
    return answer;
  }

  const askAll = () => Promise.all([...reads.values()].map(ask));

  async function write(call: Call) {
    const known = (await askAll()).map(({ text }) => text).join();
    const reply = await handle(call);
    const told = known + call.path + call.query.toString() + JSON.stringify(call.body);
    noteNew(JSON.stringify(reply.body), told);
    return reply;
  }

  async function read(call: Call) {
    const one = readOf(call);
    const present = await ask(one);
    const { path = "", every = 1 } = lag ?? {};
    const isOld = call.path.startsWith(path) && one.count++ % every === 0;
    const { status, headers, text } =
      (isOld && present.status !== 401 && one.answers[0]) || present;
    const body = text && JSON.parse(text);
    return new Reply(status, body?.jsonrpc ? { ...body, id: call.body.id } : body, headers);
  }

  return {
    /** Begins to lag, or ends it when called without an argument. Writes always see the present. */
    set(next?: Lag) {
      lag = next;
      begin = world.clock.now();
      reads = new Map();
      created = new Map();
      if (!lag) return;
      for (const { query, ...request } of requests) {
        const rest = { params: {}, query: new URLSearchParams(query), bytes: Buffer.alloc(0) };
        const call = { ...request, ...rest };
        if (kindOf(call) === "read") readOf(call);
      }
      beginning = askAll();
    },
    async answer(call: Call): Promise<Reply> {
      const kind = lag && kindOf(call);
      if (!kind) return handle(call);
      await beginning;
      return kind === "read" ? read(call) : write(call);
    },
  };
}
