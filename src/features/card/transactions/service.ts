import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { unwrapData, unwrapOrNull } from "@/core/api/unwrap";
import { logger } from "@/core/logger";
import { isOfType, type CardTransaction, type TransactionType } from "./model";

export interface TransactionQuery {
  type?: TransactionType[] | undefined;
  authorizedAfter?: string | undefined;
  authorizedBefore?: string | undefined;
  cardId?: string | undefined;
  /** The id of the last record of the previous page. */
  cursor?: string | undefined;
  limit?: number | undefined;
  transactionHash?: string | undefined;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /vevozavo/transactions": { query: TransactionQuery; data: CardTransaction[] };
    "GET /vevozavo/transactions/{transactionId}": { data: CardTransaction };
  }
}

const log = logger.child({ service: "CardTransactionService" });

const detail = z.object({ amount: z.number() }).nullish();
const transaction = z
  .object({ id: z.string(), type: z.string(), spend: detail, collateral: detail })
  .refine(({ type, ...details }) => (type !== "spend" && type !== "collateral") || !!details[type]);

async function getTransactions(query: TransactionQuery = {}) {
  const result = await fetchClient.GET("/vevozavo/transactions", { params: { query } });
  if (result.error) log.error("Failed to fetch transactions", result.error);
  // The backend may send an empty list as null.
  if (result.data?.success && result.data.data === null) return [];
  return unwrapData(result, "No data returned from getTransactions", z.array(transaction));
}

/** Null for a transaction that doesn't exist. */
async function getTransaction(transactionId: string) {
  const result = await fetchClient.GET("/vevozavo/transactions/{transactionId}", {
    params: { path: { transactionId } },
  });
  if (result.error) log.error("Failed to fetch transaction", result.error, { transactionId });
  return unwrapOrNull(result, "No data returned from getTransaction", transaction);
}

const getOfType =
  <Type extends TransactionType>(type: Type) =>
  async (query?: TransactionQuery) =>
    (await getTransactions({ ...query, type: [type] })).filter(isOfType(type));

export const cardTransactionService = {
  getTransactions,
  getTransaction,
  getSpendTransactions: getOfType("spend"),
  getCollateralTransactions: getOfType("collateral"),
  getPaymentTransactions: getOfType("payment"),
  getFeeTransactions: getOfType("fee"),
  getTransferTransactions: getOfType("transfer"),
  getTransactionsByDateRange: (
    authorizedAfter: string,
    authorizedBefore: string,
    type?: TransactionType[],
  ) => getTransactions({ authorizedAfter, authorizedBefore, type }),
  getTransactionByHash: (transactionHash: string) => getTransactions({ transactionHash }),
};
