import {
  fetchCctpClaimAttestationFromIris,
  parseCctpClaimAttestationMetadata,
  pollIrisAttestation,
  validateCctpClaimAttestation,
} from "./attestation";
import { getCctpTransferFee, reattestCctpMessage } from "./fees";
import { resolveCctpRoute } from "./routes";

const [toSolana, toBase] = [resolveCctpRoute("base->solana")!, resolveCctpRoute("solana->base")!];

/** Iris gives the queued replies in order and then repeats the last one. */
const asked: string[] = [];
function answer(...bodies: [status: number, body: unknown][]) {
  asked.length = 0;
  globalThis.fetch = async (url) => {
    asked.push(url as string);
    const [status, body] = (bodies.length > 1 ? bodies.shift() : bodies[0])!;
    return new Response(typeof body === "string" ? body : JSON.stringify(body), {
      status,
      statusText: `status ${status}`,
    });
  };
}

const signature = (digit: string, length = 260) => `0x${digit.repeat(length)}`;

test.each([
  [{ message: "12", attestation: signature("a").slice(2), eventNonce: " 0x7 " }, true],
  [{ attestation: { message: "0x12", attestation: signature("a"), eventNonce: " 0x7 " } }, true],
  [{ message: "0x12", attestation: signature("a", 258) }, false],
  [{ message: "0x12", attestation: signature("a", 262) }, false],
  [{ message: "0x", attestation: signature("a") }, false],
  [undefined, false],
])("parses the backend's attestation metadata: case %#", (metadata, isValid) => {
  const found = parseCctpClaimAttestationMetadata(metadata);
  expect(validateCctpClaimAttestation(found)).toBe(isValid);
  if (isValid) {
    expect(found).toEqual({
      message: "0x12",
      attestation: signature("a"),
      eventNonce: "0x7",
    });
  }
});

test("polls through failures and expired attestations until a new one is there", async () => {
  const message = (attestation: string, status = "complete") => ({
    messages: [{ status, message: "12", attestation, eventNonce: "0x7" }],
  });
  answer(
    [500, ""],
    [404, { error: "not found" }],
    [200, message("PENDING", "pending_confirmations")],
    [200, message(signature("A"))],
    [200, message(signature("b"))],
  );
  const nonces: string[] = [];
  const found = await pollIrisAttestation({
    sourceDomain: 6,
    transactionHash: "0xabc",
    irisBaseUrl: "http://iris",
    excludeAttestation: signature("a"),
    intervalMs: 1,
    onPending: (nonce) => nonces.push(nonce),
  });
  expect(found).toMatchObject({ message: "0x12", attestation: signature("b"), eventNonce: "0x7" });
  expect(asked[0]).toBe("http://iris/v2/messages/6?transactionHash=0xabc");
  expect(nonces).toEqual(["0x7", "0x7", "0x7"]);
});

test("waits for the message that pays the plan's recipient, when others share the transaction", async () => {
  const messageTo = (recipient: string) => `0x${"0".repeat(368)}${recipient.repeat(64)}`;
  const reply = (...recipients: string[]) => ({
    messages: recipients.map((recipient) => ({
      status: "complete",
      message: messageTo(recipient),
      attestation: signature(recipient),
    })),
  });
  answer([200, reply("a")], [200, reply("a", "b")]);
  const found = await fetchCctpClaimAttestationFromIris({
    route: toSolana,
    burnTxHash: "ab".repeat(32),
    mintRecipient: `0x${"B".repeat(64)}`,
    intervalMs: 1,
  });
  expect(found).toMatchObject({ message: messageTo("b"), attestation: signature("b") });
  expect(asked).toHaveLength(2);
});

test("looks a burn up by its hash or signature, and sends no request without one", async () => {
  answer([200, { messages: [] }]);
  const ask = (route: typeof toBase, burnTxHash: string | undefined) =>
    fetchCctpClaimAttestationFromIris({ route, burnTxHash, timeoutMs: 20, intervalMs: 5 });
  const [hash, base58] = ["ab".repeat(32), "5".repeat(87)];
  await expect(ask(toSolana, ` ${hash} `)).rejects.toThrow("Attestation polling timed out");
  await expect(ask(toBase, base58)).rejects.toThrow("Attestation polling timed out");
  expect(asked[0]).toContain(`?transactionHash=0x${hash}`);

  asked.length = 0;
  for (const [route, burn] of [
    [toSolana, base58],
    [toSolana, undefined],
    [toBase, `0x${hash}`],
    [toBase, `${base58}&x=1`],
  ] as const) {
    await expect(ask(route, burn)).rejects.toThrow("Missing burn tx hash to fetch attestation");
  }
  expect(asked).toEqual([]);
});

test("uses the first fast option, caches it for half an hour, and rounds fees up", async () => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "setTimeout", "clearTimeout"] });
  jest.spyOn(console, "warn").mockImplementation();
  answer([500, ""]);
  await expect(getCctpTransferFee(toBase, 1n)).rejects.toThrow("Failed to fetch CCTP fees");
  answer([200, [{ finalityThreshold: 2000, minimumFee: 0 }]]);
  await expect(getCctpTransferFee(toBase, 1n)).rejects.toThrow("No fast transfer option available");
  answer([200, [{ finalityThreshold: 1000, minimumFee: -1 }]]);
  await expect(getCctpTransferFee(toBase, 1n)).rejects.toThrow("Invalid minimumFee: -1");

  answer([
    200,
    [
      { finalityThreshold: 2000, minimumFee: 0 },
      { finalityThreshold: "500", minimumFee: "1" },
      { finalityThreshold: 1000, minimumFee: 9 },
    ],
  ]);
  const fee = await getCctpTransferFee(toBase, 1_234_567n);
  expect(fee).toEqual({ maxFee: 124n, minFinalityThreshold: 500 });
  answer([200, [{ finalityThreshold: 1000, minimumFee: 1.3 }]]);
  expect((await getCctpTransferFee(toBase, 10_000n)).maxFee).toBe(1n);
  expect((await getCctpTransferFee(toSolana, 1_000_000n)).maxFee).toBe(130n);
  expect(asked).toHaveLength(1);
  jest.advanceTimersByTime(1_800_001);
  expect((await getCctpTransferFee(toBase, 1_000_000n)).maxFee).toBe(130n);
  jest.useRealTimers();
});

test("a re-attestation request names the nonce and passes on the reason for a refusal", async () => {
  answer([200, {}]);
  await expect(reattestCctpMessage(toBase, " ")).rejects.toThrow("Missing nonce");
  expect(asked).toEqual([]);
  await reattestCctpMessage(toBase, " a/b ");
  expect(asked[0]).toMatch(/\/v2\/reattest\/a%2Fb$/);
  answer([429, ""]);
  await expect(reattestCctpMessage(toBase, "7")).rejects.toThrow("failed with status 429");
  answer([400, "Too early"]);
  await expect(reattestCctpMessage(toBase, "7")).rejects.toThrow("Too early");

  answer([400, "Unknown nonce"], [200, {}]);
  await reattestCctpMessage(toBase, "0xab");
  expect(asked.map((url) => url.split("/").at(-1))).toEqual(["ab", "0xab"]);
});
