import { useSandbox } from "../testing/sandbox";
import { execute, executeRaw, graphql } from "./client";
import { createGraphQLError, type GraphQLRequestError } from "./errors";

const sandbox = useSandbox();
const document = graphql<{ exchanges: unknown }, { after?: string; txHash: string }>(
  "query Any($txHash: String) { exchanges(filter: { transactionHash: { equalTo: $txHash } }) { nodes { id } } }",
);

const failureOf = async (reply: object) => {
  sandbox.fault({ path: "/indexer", ...reply });
  return execute(document, { txHash: "0x1" }).then(
    () => undefined,
    (error: unknown) => error as GraphQLRequestError,
  );
};

test("a request carries the document unchanged and nothing about the user", async () => {
  await execute(document, { after: undefined, txHash: "0x1" } as { txHash: string });
  const { headers, body } = sandbox.requests.at(-1)!;
  expect(body).toEqual({ query: document, variables: { txHash: "0x1" } });
  expect(headers).toMatchObject({
    "content-type": "application/json",
    accept: "application/graphql-response+json",
  });
  expect(Object.keys(headers).filter((name) => /^(x-|authorization)/.test(name))).toEqual([]);
});

const unauthorized = { message: "UnAuthorized for this" };
test.each([
  [
    "errors, though there are data too",
    {
      status: 200,
      body: { data: { exchanges: null }, errors: [{ message: "a" }, { message: "b" }] },
    },
    { type: "GRAPHQL_ERROR", message: "a, b", userFriendlyMessage: "a" },
  ],
  [
    "an error that means who are you",
    { status: 200, body: { errors: [unauthorized] } },
    { type: "GRAPHQL_ERROR", isAuthError: true },
  ],
  [
    "neither data nor errors",
    { status: 200, body: { data: null, errors: null } },
    { type: "UNKNOWN_ERROR", message: "No data returned from GraphQL", cause: undefined },
  ],
  [
    "a refused status, whatever the body says",
    { status: 401, body: { errors: [{ message: "a" }] } },
    {
      type: "NETWORK_ERROR",
      message: "Network error: 401 Unauthorized",
      statusCode: 401,
      userFriendlyMessage: "Authentication failed, please login again",
    },
  ],
  [
    "a gateway's page",
    { status: 200, body: "<html>" },
    { type: "UNKNOWN_ERROR", cause: { name: "SyntaxError" } },
  ],
  [
    "no reply at all",
    { drop: "request" },
    { type: "UNKNOWN_ERROR", message: "fetch failed", isNetworkError: false },
  ],
])("%s", async (_, reply, expected) => {
  expect(await failureOf(reply)).toMatchObject(expected);
});

test("an empty list of errors is not an error", async () => {
  const body = { data: { exchanges: {} }, errors: [] };
  expect(await failureOf({ status: 200, body })).toBeUndefined();
});

test("the raw reply keeps its errors", async () => {
  const body = { errors: [unauthorized] };
  sandbox.fault({ path: "/indexer", status: 200, body });
  expect(await executeRaw(document)).toEqual(body);
  sandbox.fault({ path: "/indexer", status: 502 });
  await expect(executeRaw(document)).rejects.toMatchObject({ type: "NETWORK_ERROR" });
});

test("a failure without a message gets a default one", () => {
  expect(createGraphQLError([]).userFriendlyMessage).toBe("请求失败,请稍后重试");
});
