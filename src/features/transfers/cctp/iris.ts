/*
 * Circle's public service for CCTP. It is asked plainly, without anything that would tell who is asking.
 */

/** Gives what `read` makes of the reply. Rejects when that takes longer than so many milliseconds. */
export async function askIris<Result>(
  url: string,
  read: (response: Response) => Promise<Result>,
  { method = "GET", patience = 20_000 }: { method?: "GET" | "POST"; patience?: number } = {},
): Promise<Result> {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), patience);
  try {
    return await read(await fetch(url, { method, signal: abort.signal }));
  } finally {
    clearTimeout(timer);
  }
}
