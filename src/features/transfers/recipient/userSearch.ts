import { useMutation, useQuery } from "@tanstack/react-query";
import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { address } from "@/core/api/schemas";
import { unwrapOrNull } from "@/core/api/unwrap";
import { useProfile } from "@/core/profile";
import type { UserWallet } from "./recipient";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/users/search": { query: { email: string }; data: UserSearchResult };
  }
}

export interface UserSearchResult {
  username: string;
  email?: string | undefined;
  avatarUrl?: string | null | undefined;
  wallets: UserWallet[];
}

const resultSchema = z.object({ wallets: z.array(z.object({ address })) });

const all = ["send"] as const;

export const sendKeys = {
  all,
  searchUser: (email: string) => [...all, "search", email] as const,
};

/** By these the backend says that it knows nobody of that address, or nobody who wants to be found. */
const nobody = [400, 403, 404];

async function searchUser(email: string): Promise<UserSearchResult | null> {
  const reply = await fetchClient.GET("/v1/users/search", { params: { query: { email } } });
  if (nobody.includes(reply.response.status)) return null;
  return unwrapOrNull(reply, { missing: "Invalid response from user search" }, resultSchema);
}

/** Finds a user by e-mail address: null for nobody. It is asked anew whenever a screen needs it. */
export function useSearchUser(text: string) {
  const email = text.trim();
  const query = useQuery({
    queryKey: sendKeys.searchUser(email),
    queryFn: () => searchUser(email),
    enabled: email.includes("@"),
    staleTime: 0,
    gcTime: 0,
    refetchOnMount: "always",
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
    retry: false,
  });
  return { ...query, isNotFound: query.isFetched && !query.data && !query.isError };
}

/** Lets others find the signed-in user by e-mail address, or not. */
export function useUpdateEmailSearchSetting() {
  const { updateProfileAsync } = useProfile({ enabled: false });
  return useMutation({
    mutationFn: (emailSearchDisabled: boolean) =>
      updateProfileAsync({ body: { emailSearchDisabled } }),
    retry: false,
  });
}
