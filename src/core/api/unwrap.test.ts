import { z } from "zod";
import { InvalidReply, rawMessageOf } from "./errors";
import type { ApiResult } from "./restClient";
import { address, baseUnits, status } from "./schemas";
import { unwrap, unwrapData, unwrapOrNull } from "./unwrap";

function reply(code: number, body: any): ApiResult<any> {
  const response = new Response(null, { status: code });
  return response.ok ? { data: body, response } : { error: body, response };
}

function thrownBy(work: () => unknown) {
  try {
    return work();
  } catch (error) {
    return error;
  }
}

test.each([
  ["the backend's 404", 404, { code: 404 }, null],
  ["a 404 that only the body's status tells", 400, { status: 404 }, null],
  ["an empty success", 200, { success: true, data: null }, null],
  ["a gateway's 404 page", 404, "<html>", expect.objectContaining({ status: 404 })],
  ["another service's 404", 500, { status: 404 }, expect.objectContaining({ status: 500 })],
  ["a 500", 500, { message: "Down" }, expect.objectContaining({ message: "Down" })],
  ["a 200 that reports a failure", 200, { success: false }, expect.any(InvalidReply)],
])("only an answer that there is no record becomes null: %s", (_, code, body, expected) => {
  expect(thrownBy(() => unwrapOrNull(reply(code, body), "No card"))).toEqual(expected);
});

test("the message is the backend's, then the service's, then the screen's", () => {
  const shown = (body: object, failed?: string) =>
    rawMessageOf(
      thrownBy(() => unwrap(reply(500, body), failed)),
      "screen",
    );
  expect(shown({ message: "backend" }, "service")).toBe("backend");
  expect(shown({}, "service")).toBe("service");
  expect(shown({})).toBe("screen");
});

describe("a schema", () => {
  const schema = z.object({ amount: baseUnits, payee: address, status });
  const payment = { amount: "25000000", payee: `0x${"a".repeat(40)}`, status: "PAID" };
  const check = (changes: object) =>
    unwrapData(reply(200, { success: true, data: { ...payment, ...changes } }), "Invalid", schema);

  test("lets unknown fields and statuses pass", () => {
    const changes = { status: "ON_HOLD", note: "new" };
    expect(check(changes)).toEqual({ ...payment, ...changes });
  });

  test.each([{ amount: "25.5" }, { amount: -1 }, { payee: "0x1" }, { status: undefined }])(
    "rejects %j",
    (changes) => expect(() => check(changes)).toThrow(InvalidReply),
  );
});
