import { errorMessage } from "../api/errors";
import { BACKEND_GRAPHQL_URL } from "../constants";
import { logger } from "../logger";
import {
  createGraphQLError,
  createNetworkError,
  essentials,
  GraphQLRequestError,
  isGraphQLRequestError,
  type GraphQLServerError,
} from "./errors";

const log = logger.child({ service: "graphql" });

if (!BACKEND_GRAPHQL_URL) throw new Error("BACKEND_GRAPHQL_URL not defined");

/** The text of one operation, which also knows what it takes and what it gives. */
export type GraphQLDocument<Data, Variables> = string & {
  readonly types?: (variables: Variables) => Data;
};

export interface GraphQLReply<Data> {
  data?: Data | null;
  errors?: GraphQLServerError[] | null;
}

/** A list that the indexer gives page by page. */
export interface Connection<Node> {
  nodes?: (Node | null)[] | null;
}

export const graphql = <Data, Variables>(text: string): GraphQLDocument<Data, Variables> => text;

/** Asks the indexer, which knows nobody: none of the headers of the backend's REST calls go along. */
const post = (query: string, variables: unknown) =>
  globalThis.fetch(BACKEND_GRAPHQL_URL, {
    method: "POST",
    headers: {
      "Content-Type": "application/json",
      Accept: "application/graphql-response+json",
    },
    body: JSON.stringify({ query, variables }),
  });

/** Gives the data of a reply without any error. Everything else fails with a `GraphQLRequestError`. */
export async function execute<Data, Variables>(
  document: GraphQLDocument<Data, Variables>,
  variables?: Variables,
): Promise<Data> {
  try {
    const response = await post(document, variables);
    if (!response.ok) {
      const { status, statusText } = response;
      log.error("[GraphQL] HTTP error", { status, statusText });
      throw createNetworkError(response);
    }
    const reply = (await response.json()) as GraphQLReply<Data>;
    const { data } = reply;
    const errors = reply.errors ?? [];
    log.debug("[GraphQL] Response", {
      hasData: Boolean(data),
      hasErrors: errors.length > 0,
      errorCount: errors.length,
    });
    if (errors.length > 0) {
      log.error("[GraphQL] Business errors", { errors: errors.map(essentials) });
      throw createGraphQLError(errors);
    }
    if (!data) {
      log.warn("[GraphQL] No data returned");
      throw new GraphQLRequestError("No data returned from GraphQL");
    }
    return data;
  } catch (cause) {
    if (isGraphQLRequestError(cause)) throw cause;
    const message = errorMessage(cause, "");
    log.error("[GraphQL] Request failed", { error: message || String(cause) });
    throw new GraphQLRequestError(message || "Unknown error", { cause });
  }
}

/** Gives the whole body of a reply, errors and all. */
export async function executeRaw<Data, Variables>(
  document: GraphQLDocument<Data, Variables>,
  variables?: Variables,
): Promise<GraphQLReply<Data>> {
  const response = await post(document, variables);
  if (!response.ok) throw createNetworkError(response);
  const body = (await response.json()) as GraphQLReply<Data>;
  log.debug("[GraphQL] Raw response", body);
  return body;
}
