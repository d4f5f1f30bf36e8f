import type { ReactNode } from "react";
import { useUserAccount } from "@/core/userAccount";
import { systemAlert } from "@/device/systemAlert";
import { Button } from "@/ui/Button";
import { CopyButton } from "@/ui/CopyButton";
import { Refresh } from "@/ui/icons/refresh";
import { MonoText } from "@/ui/MonoText";
import { Action, Hint, Label, Line, Note, Section, Spread, Wrap } from "../widgets";

type Kind = "profile" | "points" | "invitation";

/** The backend leaves out fields that it has no value for. */
type Details = Record<string, string | number | null | undefined>;

export function UserAccountDisplay({ compact = false, showRefreshButton = true }) {
  const account = useUserAccount({ staleTime: 300_000, cacheTime: 600_000 });
  const { profile, points, invitationCode, isRefreshing, error, refetchAll } = account;

  async function handleSpecificRefresh(kind: Kind) {
    const refetch = {
      profile: account.refetchProfile,
      points: account.refetchPoints,
      invitation: account.refetchInvitation,
    }[kind];
    if ((await refetch()).isError) systemAlert("Refresh failed", "Please try again later");
    else systemAlert("Refresh successful", `${kind} info updated`);
  }

  const block = (kind: Kind, title: string, content: ReactNode, details: Details = {}) => (
    <Note>
      <Spread>
        <Label>{title}</Label>
        {!compact && (
          <Button
            variant="link"
            size="none"
            hitSlop={12}
            aria-label={`Refresh ${kind}`}
            onPress={() => void handleSpecificRefresh(kind)}
          >
            <Label className="text-info-700">Refresh</Label>
          </Button>
        )}
      </Spread>
      {content}
      {!compact && (
        <Wrap>
          {Object.entries(details).map(
            ([name, value]) =>
              value != null && <Hint key={name}>{`${name}: ${value.toLocaleString()}`}</Hint>,
          )}
        </Wrap>
      )}
    </Note>
  );

  if (!profile && (account.isLoading || error)) {
    return (
      <Section>
        <Line>{account.isLoading ? "Loading user info..." : `Loading failed: ${error}`}</Line>
        {!account.isLoading && (
          <Action label="Retry" variant="outline" size="sm" onPress={refetchAll} />
        )}
      </Section>
    );
  }

  const tools = (
    <Wrap>
      {isRefreshing && <Hint>Refreshing...</Hint>}
      {showRefreshButton && (
        <Button
          variant="outline"
          size="icon"
          className="w-8 px-0"
          aria-label="Refresh all"
          disabled={isRefreshing}
          onPress={refetchAll}
        >
          <Refresh className="size-4" />
        </Button>
      )}
    </Wrap>
  );
  return (
    <Section title="User Account Info" right={tools}>
      {profile &&
        block(
          "profile",
          "User Info",
          <>
            <Line>{profile.username}</Line>
            {!!profile.email && <Line>{profile.email}</Line>}
            <Hint>ID: {profile.email}</Hint>
          </>,
        )}
      {points &&
        block(
          "points",
          "Points Balance",
          <Line>{points.totalPoint?.toLocaleString()} points</Line>,
          {
            Available: points.availablePoint,
            Used: points.usedPoint,
            Frozen: points.frozenPoint,
            Tier: points.tier,
          },
        )}
      {invitationCode &&
        block(
          "invitation",
          "Invitation Code",
          <Wrap>
            <MonoText size={16}>{invitationCode.code}</MonoText>
            <CopyButton text={invitationCode.code} />
          </Wrap>,
          { "Usage count": invitationCode.currentUses, "Max usage": invitationCode.maxUses },
        )}
    </Section>
  );
}
