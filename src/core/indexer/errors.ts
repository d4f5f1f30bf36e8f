/** One entry of the `errors` list in a reply. */
export interface GraphQLServerError {
  message: string;
  path?: (string | number)[] | undefined;
  extensions?: { code?: unknown; [name: string]: unknown } | undefined;
}

export type GraphQLErrorType = "GRAPHQL_ERROR" | "NETWORK_ERROR" | "AUTH_ERROR" | "UNKNOWN_ERROR";

interface Details {
  type?: GraphQLErrorType;
  graphqlErrors?: GraphQLServerError[];
  statusCode?: number;
  response?: Response;
  cause?: unknown;
}

/** Drops the non-standard fields of an error entry. */
export const pickStandardFields = ({ message, path, extensions }: GraphQLServerError) => ({
  message,
  path,
  extensions,
});

/** The one error type for all indexer failures. */
export class GraphQLRequestError extends Error {
  override readonly name = "GraphQLRequestError";
  readonly type: GraphQLErrorType;
  readonly graphqlErrors: GraphQLServerError[] | undefined;
  readonly statusCode: number | undefined;
  readonly response: Response | undefined;
  override readonly cause: unknown;

  constructor(message: string, details: Details = {}) {
    super(message);
    this.type = details.type ?? "UNKNOWN_ERROR";
    this.graphqlErrors = details.graphqlErrors;
    this.statusCode = details.statusCode;
    this.response = details.response;
    this.cause = details.cause;
  }

  get firstErrorMessage(): string | undefined {
    return this.graphqlErrors?.[0]?.message;
  }

  get allErrorMessages(): string[] {
    return this.graphqlErrors?.map(({ message }) => message) ?? [];
  }

  get isAuthError(): boolean {
    return (
      this.type === "AUTH_ERROR" ||
      this.statusCode === 401 ||
      (this.graphqlErrors ?? []).some(
        ({ message, extensions }) =>
          /unauthorized|unauthenticated/i.test(message) || extensions?.code === "UNAUTHENTICATED",
      )
    );
  }

  /** True only for an HTTP error status, not for a request that got no reply. */
  get isNetworkError(): boolean {
    return this.type === "NETWORK_ERROR";
  }

  get userFriendlyMessage(): string {
    if (this.isAuthError) return "Authentication failed, please login again";
    if (this.isNetworkError) return "Network connection failed, please check your network";
    return this.firstErrorMessage || this.message || "请求失败,请稍后重试";
  }

  toJSON() {
    const { name, message, type, statusCode, graphqlErrors } = this;
    return {
      name,
      message,
      type,
      statusCode,
      graphqlErrors: graphqlErrors?.map(pickStandardFields),
    };
  }
}

export const isGraphQLRequestError = (value: unknown): value is GraphQLRequestError =>
  value instanceof GraphQLRequestError;

export const createNetworkError = (
  response: Response,
  message = `Network error: ${response.status} ${response.statusText}`,
) =>
  new GraphQLRequestError(message, {
    type: "NETWORK_ERROR",
    statusCode: response.status,
    response,
  });

export const createGraphQLError = (
  graphqlErrors: GraphQLServerError[],
  message = graphqlErrors.map((error) => error.message).join(", "),
) => new GraphQLRequestError(message, { type: "GRAPHQL_ERROR", graphqlErrors });

export const createAuthError = (message = "Authentication required") =>
  new GraphQLRequestError(message, { type: "AUTH_ERROR", statusCode: 401 });
