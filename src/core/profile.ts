import { useQueryClient } from "@tanstack/react-query";
import { $api } from "./api/client";
import { rawMessageOf } from "./api/errors";
import { payloadOf } from "./api/unwrap";
import { base64ToBlob, uploadAvatar, uriToBlob, type AvatarFile } from "./avatarUpload";
import { logger } from "./logger";
import type { Read } from "./reads";
import { signedInUserId } from "./userStorage";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/users/profile/me": { data: UserProfile };
    "POST /v1/users/profile/me": { body: ProfileChanges; data: UserProfile };
  }
}

export interface UserProfile {
  username: string;
  email: string;
  firstName?: string | null;
  lastName?: string | null;
  /** Empty when the user has removed the picture. */
  avatarUrl?: string | null;
  /** The role "ADMIN" grants access to the admin screens. */
  roles?: string[];
  /** When true or missing, others can't find the user by e-mail address. */
  emailSearchDisabled?: boolean;
}

export interface ProfileChanges {
  firstName?: string;
  lastName?: string;
  username?: string;
  avatarUrl?: string;
  emailSearchDisabled?: boolean;
}

/** In milliseconds. */
export const CACHE_TIMES = { QUERY: { STALE_TIME: 10_000, CACHE_TIME: 600_000 } };

export const ERROR_MESSAGES = {
  FETCH_PROFILE_FAILED: "Failed to fetch user information",
  UPDATE_PROFILE_FAILED: "Failed to update user information",
  NETWORK_ERROR: "Network error, please try again later",
  INVALID_INPUT: "The input information is incorrect",
};

const log = logger.child({ hook: "useProfile" });
const path = "/v1/users/profile/me";

export const profileKeys = { me: $api.queryKey("get", path) };

/** Returns the picture's public URL, uploading it first if it is a local file. */
async function avatarUrlOf(source: string | AvatarFile | null | undefined): Promise<string> {
  if (!source) return "";
  if (typeof source !== "string") {
    const { size, type, name = "avatar" } = source;
    log.info("Uploading avatar file", { size, type, name });
    return uploadAvatar(source);
  }
  const toBlob = source.startsWith("data:")
    ? base64ToBlob
    : source.startsWith("file://")
      ? uriToBlob
      : undefined;
  if (!toBlob) return source;
  log.info("Converting URI to blob for upload", { uri: source.slice(0, 50) });
  const blob = await toBlob(source);
  log.info("Uploading avatar file", { size: blob.size, type: blob.type });
  return uploadAvatar(blob);
}

/** The signed-in user's profile and its mutations. */
export function useProfile({
  enabled = true,
  staleTime = CACHE_TIMES.QUERY.STALE_TIME,
}: { enabled?: boolean; staleTime?: number } = {}) {
  const client = useQueryClient();
  const query = $api.useQuery("get", path, undefined, {
    enabled,
    staleTime,
    gcTime: CACHE_TIMES.QUERY.CACHE_TIME,
    select: (reply) => payloadOf(reply),
  });

  const update = $api.useMutation("post", path, {
    retry: false,
    onMutate: signedInUserId,
    async onSuccess(reply, _, user) {
      log.info("Personal information updated successfully", { updatedProfile: reply?.data });
      // The reply may come after somebody else has signed in on this device.
      if (user !== signedInUserId()) return;
      const queryKey = profileKeys.me;
      // A read that began before the update would bring the old profile back.
      await client.cancelQueries({ queryKey, exact: true });
      if (reply?.data) client.setQueryData(queryKey, reply);
      else await client.invalidateQueries({ queryKey, exact: true });
    },
    onError: (error) => log.error("Failed to update personal information", { error }),
  });

  return {
    profile: query.data,
    /** The same for `Loaded`. */
    read: query satisfies Read<UserProfile>,
    isLoading: query.isLoading,
    error: query.error,
    isRefreshing: query.isRefetching,
    isUpdating: update.isPending,
    updateError: update.error && rawMessageOf(update.error, ERROR_MESSAGES.UPDATE_PROFILE_FAILED),
    refetch: query.refetch,
    updateProfile: (request: { body: ProfileChanges }) => update.mutate(request),
    updateProfileAsync: (request: { body: ProfileChanges }) => update.mutateAsync(request),
    /** Accepts a URL, a local picture, or nothing to remove the avatar. */
    async updateAvatar(source: string | AvatarFile | null | undefined) {
      const user = signedInUserId();
      const avatarUrl = await avatarUrlOf(source);
      if (user !== signedInUserId()) return;
      log.info("Update avatar with URL", { avatarUrl });
      update.mutate({ body: { avatarUrl } });
    },
    updateUsername(username: string) {
      log.info("Update username", { username });
      update.mutate({ body: { username } });
    },
  };
}
