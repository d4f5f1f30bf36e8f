import { queryOptions, useQuery, useQueryClient, type QueryKey } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { onlyOnDemand } from "@/core/repeatFailedReads";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import type { EncryptedCardValue } from "../data/model";
import { useCard } from "../data/queries";
import { decryptCardData } from "./sessionCrypto";
import { isAlive, KEY_REQUIRED, log, useSecureSession } from "./useSecureSession";

type Reply<Field extends string> = Record<Field, EncryptedCardValue>;

export interface EncryptedRead<Field extends string> {
  /** What the log calls it. */
  subject: "secrets" | "PIN";
  fields: Field[];
  queryKey: (sessionId: string) => QueryKey;
  request: (sessionId: string) => Promise<Reply<Field>>;
  fetchFailedToast: string;
  decryptFailedToast: string;
}

const queryOf = <Field extends string>(read: EncryptedRead<Field>, sessionId: string) =>
  queryOptions({
    queryKey: read.queryKey(sessionId),
    queryFn: () =>
      sessionId ? read.request(sessionId) : Promise.reject(new Error("No active session")),
    staleTime: 30_000,
    retry: false,
    meta: onlyOnDemand,
  });

/**
 * Fetches encrypted card data under a session of its own, and holds the plain texts while that
 * session lives and the card stays the same. Only the encrypted reply goes into the query cache.
 */
export function useEncryptedRead<Field extends string>(
  read: EncryptedRead<Field>,
  publicKey: string,
) {
  const client = useQueryClient();
  const { session, hasSession, generateSession, clearSession } = useSecureSession();
  // Only `fetch` may read: enabled, it would also do so once a replacement has emptied the cache.
  const query = useQuery({ ...queryOf(read, session?.sessionId ?? ""), enabled: false });
  const [values, setValues] = useState<Partial<Record<Field, string>>>({});
  const [isDecrypting, setDecrypting] = useState(false);

  // The number of a replaced card must never stand beside the expiry of the new one.
  const cardId = useCard().data?.id;
  useEffect(() => (cardId === undefined ? undefined : clearSession), [cardId, clearSession]);

  const reply = query.data;
  const secretKey = session?.secretKey;
  useEffect(() => {
    if (!reply || !secretKey) return setValues({});
    let isCurrent = true;
    const decrypt = async () => {
      setDecrypting(true);
      log.info(`Decrypting card ${read.subject}`);
      try {
        for (const field of read.fields) {
          const text = await decryptCardData(reply[field].data, reply[field].iv, secretKey);
          if (!isCurrent) return;
          setValues((before) => ({ ...before, [field]: text }));
        }
        log.info(`Card ${read.subject} decrypted successfully`);
      } catch (error) {
        log.error(`Failed to decrypt card ${read.subject}`, error);
        toast.error(read.decryptFailedToast);
      } finally {
        setDecrypting(false);
      }
    };
    void decrypt();
    return () => void (isCurrent = false);
  }, [read, reply, secretKey]);

  /** Gives the encrypted reply, or nothing after a failure, of which the user has been told. */
  async function fetch() {
    if (!publicKey) return void log.error(KEY_REQUIRED);
    try {
      const { sessionId } = isAlive(session) ? session : await generateSession(publicKey);
      return await client.fetchQuery(queryOf(read, sessionId));
    } catch (error) {
      log.error(`Failed to initialize and fetch ${read.subject}`, error);
      toastFailure(error, read.fetchFailedToast);
      return undefined;
    }
  }

  return {
    values,
    fetch,
    isLoading: query.isLoading || isDecrypting,
    error: query.error,
    refetch: query.refetch,
    hasSession,
    sessionExpiresAt: session?.expiresAt,
  };
}
