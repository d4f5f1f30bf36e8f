import { useMemo, useState } from "react";
import { MonoText } from "@/ui/MonoText";
import { Hint, Line, Page, Row, Section, SmallButton, Title } from "../widgets";

type Mode = "idle" | "render-typeerror" | "render-memo";

interface Report {
  analytics: { linkClicks: { count: number } };
}

/** Throws a TypeError for a missing or empty report, which is the point of this screen. */
const clicksOf = (report?: Partial<Report>) => (report as Report).analytics.linkClicks.count;

function RenderBomb({ mode }: { mode: Mode }) {
  const count = useMemo(() => (mode === "render-memo" ? clicksOf({}) : 0), [mode]);
  return <Line>linkClicks: {mode === "render-typeerror" ? clicksOf() : count}</Line>;
}

export function TestErrorScreen() {
  const [mode, setMode] = useState<Mode>("idle");
  return (
    <Page>
      <Title>ErrorBoundary test</Title>
      <Line>
        Compare what the boundary catches with what it doesn’t. After each tap, filter the crash
        reports by the tag <MonoText>errorBoundary:global</MonoText>.
      </Line>
      <Section title="1. Render-time TypeError (boundary catches)">
        <Row
          label="Read a property of undefined while rendering"
          hint="Mirrors this incident; fallback UI should appear"
          onPress={() => setMode("render-typeerror")}
        />
        <Row
          label="The same read inside useMemo"
          hint="Same path as useDashboardData.buildMonthStats"
          onPress={() => setMode("render-memo")}
        />
      </Section>
      <Section title="2. Non-render error (boundary cannot catch)">
        <Row
          label="Throw inside event handler"
          hint="Reaches only the console's error log and the crash reporter's automatic capture; no fallback is shown"
          onPress={() => clicksOf()}
        />
        <Row
          label="Throw inside a timer"
          hint="Async error; same as above"
          onPress={() => setTimeout(() => clicksOf(), 0)}
        />
      </Section>
      <Section className="border border-neutral-300">
        <Hint>Subtree below is wrapped by the boundary</Hint>
        <RenderBomb mode={mode} />
        {mode !== "idle" && (
          <SmallButton
            label="Reset mode (unreachable while fallback is shown)"
            onPress={() => setMode("idle")}
          />
        )}
      </Section>
    </Page>
  );
}
