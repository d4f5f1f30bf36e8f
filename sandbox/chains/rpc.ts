/** Becomes the error member of a JSON-RPC reply. */
export class RpcError extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly data?: unknown,
  ) {
    super(message);
  }
}

export type RpcMethods = Record<string, (...params: any[]) => unknown>;

/** Answers one JSON-RPC request. An `RpcError` becomes an error reply with HTTP status 200. */
export async function answerRpc(methods: RpcMethods, body: any) {
  const reply = { jsonrpc: "2.0", id: body?.id ?? null };
  try {
    const method = Object.hasOwn(methods, body?.method) ? methods[body.method] : undefined;
    if (!method) throw new RpcError(-32601, `Method not found: ${body?.method}`);
    return { ...reply, result: await method(...(body.params ?? [])) };
  } catch (error) {
    if (!(error instanceof RpcError)) throw error;
    const { code, message, data } = error;
    return { ...reply, error: { code, message, data } };
  }
}
