import { useMemo, useState } from "react";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { $api } from "@/core/api/client";
import type { ApiEnvelope } from "@/core/api/endpoints";
import { InvalidReply } from "@/core/api/errors";
import { payloadOf } from "@/core/api/unwrap";
import { logger } from "@/core/logger";
import { filterByName, toFriend, type ContactRecord } from "./model";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/contacts": { data: ContactRecord[] };
  }
}

const log = logger.child({ hook: "useFriends" });
const malformed = "failed to process friends data";

/** When this throws, React Query reports the error and keeps the list that it selected last. */
function selectFriends(reply: ApiEnvelope<ContactRecord[]> | null) {
  const records = payloadOf(reply) ?? [];
  const friends = records.flatMap((record) => toFriend(record) ?? []);
  // A friend whose account is gone must not hide the others.
  if (friends.length < records.length) log.error(malformed);
  if (friends.length === 0 && records.length > 0) throw new InvalidReply(malformed);
  return friends;
}

const describe = (error: Error) =>
  error instanceof InvalidReply ? malformed : "failed to fetch friends list";

/** The user's friends on the backend, refetched at every mount. */
export function useFriends() {
  const { logUserAction } = useAnalytics();
  const [searchQuery, setSearchQuery] = useState("");
  const query = $api.useQuery("get", "/v1/contacts", undefined, {
    select: selectFriends,
    refetchOnMount: "always",
  });
  const { data: all, isError, refetch } = query;
  const friends = useMemo(
    () => (all && searchQuery.trim() ? filterByName(all, searchQuery) : all),
    [all, searchQuery],
  );

  return {
    /** Those whose name matches the search. Undefined until they are known. */
    friends,
    friendsRead: { data: friends, isError, refetch },
    loading: query.isFetching,
    totalFriends: all?.length,
    error: query.error && describe(query.error),
    searchQuery,
    handleSearch: (text: string) => {
      setSearchQuery(text);
      // The text is left out, because the same search box filters the address book.
      logUserAction("friends_search");
    },
    clearSearch: () => setSearchQuery(""),
    refreshFriends: async () => {
      await refetch();
    },
  };
}
