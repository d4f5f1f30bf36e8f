import { trackNow } from "./analytics/mixpanel";
import { fetchClient } from "./api/client";
import { execute, executeRaw, graphql } from "./indexer/client";
import { createKeyClient, createKeyPair } from "./keys/client";

const document = graphql<unknown, undefined>("query Any { a }");
const { publicKey, privateKey } = createKeyPair();
const session = { publicKey, organizationId: "", userId: "", expiry: 0, sessionType: "" };
const keyClient = createKeyClient("https://keys", { ...session, expirationSeconds: 0 }, privateKey);

// On an iPhone, the rest of a reply may never come, and reading it doesn't end by itself.
test.each<[string, () => Promise<unknown>]>([
  ["backend", () => fetchClient.GET("/health")],
  ["indexer", () => execute(document)],
  ["indexer, read raw", () => executeRaw(document)],
  ["key service", () => keyClient.getUser()],
  ["analytics service", () => trackNow("any", {})],
])("a reply of the %s that breaks off is given up", async (_, ask) => {
  jest.useFakeTimers();
  const headers = { "content-type": "application/json" };
  const fetch = jest
    .spyOn(globalThis, "fetch")
    .mockImplementation(async () => new Response(new ReadableStream(), { headers }));
  const ended = jest.fn();
  void ask().then(ended, ended);
  await jest.advanceTimersByTimeAsync(31_000);
  expect(fetch).toHaveBeenCalled();
  expect(ended).toHaveBeenCalledTimes(1);
  fetch.mockRestore();
  jest.useRealTimers();
});
