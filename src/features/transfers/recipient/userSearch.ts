import { useQuery } from "@tanstack/react-query";
import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { address, orNone } from "@/core/api/schemas";
import { unwrapOrNull } from "@/core/api/unwrap";
import { useProfile } from "@/core/profile";
import { shownUsername } from "@/core/text";
import { useMutation } from "@/core/useMutation";
import { isPayableOn, type UserWallet } from "./recipient";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/users/search": {
      query: { email: string };
      data: Omit<UserSearchResult, "wallets"> & { wallets?: UserWallet[] | null };
    };
  }
}

export interface UserSearchResult {
  /** As `shownUsername` writes it. */
  username: string;
  email?: string | undefined;
  avatarUrl?: string | null | undefined;
  wallets: UserWallet[];
}

/** An address may be missing, and is checked only where money can be sent. */
const walletSchema = z.union([
  z.object({ address: orNone(address) }),
  z.object({ chain: z.string().refine((chain) => !isPayableOn(chain)) }),
]);
const resultSchema = z.object({ wallets: z.array(walletSchema).nullish() });

const all = ["send"] as const;

export const sendKeys = {
  all,
  searchUser: (email: string) => [...all, "search", email] as const,
};

/** With these codes the backend says that the user doesn't exist or has turned discovery off. */
const notFoundCodes = [400, 403, 404];

async function searchUser(email: string): Promise<UserSearchResult | null> {
  const reply = await fetchClient.GET("/v1/users/search", { params: { query: { email } } });
  const { error, response } = reply;
  // A gateway's page says nothing about the user.
  if (typeof error === "object" && notFoundCodes.includes(error.code ?? response.status)) {
    return null;
  }
  const missing = "Invalid response from user search";
  const user = unwrapOrNull(reply, { missing }, resultSchema);
  return user && { ...user, username: shownUsername(user.username), wallets: user.wallets ?? [] };
}

/** Finds a user by e-mail address; the data is null when there is none. Results are never cached. */
export function useSearchUser(text: string) {
  const email = text.trim();
  return useQuery({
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
}

/** Turns discovery by e-mail address on or off for the signed-in user. */
export function useUpdateEmailSearchSetting() {
  const { updateProfileAsync } = useProfile({ enabled: false });
  return useMutation({
    mutationFn: (emailSearchDisabled: boolean) =>
      updateProfileAsync({ body: { emailSearchDisabled } }),
    retry: false,
  });
}
