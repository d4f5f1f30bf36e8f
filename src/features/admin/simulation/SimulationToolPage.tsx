import { useState } from "react";
import { systemAlert } from "@/device/systemAlert";
import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";
import { EmailField } from "../creators/EmailField";
import { useSimulateCardActivate, useSimulateFirstSpend } from "../creators/queries";
import {
  useVerifyAdminDaverizuzVevozavoCardActivate,
  useVerifyAdminDaverizuzVevozavoFirstSpend,
} from "../exclusive/queries";
import { AdminPage, PageAction } from "../kit/AdminPage";
import { alertValidation, attempt } from "../kit/alerts";
import { Note, Panel } from "../kit/layout";
import { LastSimulationResultSection, LastVerifyResultSection } from "./results";
import { summarizeSimulationResult, summarizeVerifyResult } from "./summaries";

type CardEvent = "Card Activation" | "First Spend";

export function SimulationToolPage() {
  const [text, setText] = useState("");
  const [lastSimulated, setLastSimulated] = useState<CardEvent>();
  const [lastVerified, setLastVerified] = useState<CardEvent>();
  const simulations = {
    "Card Activation": useSimulateCardActivate(),
    "First Spend": useSimulateFirstSpend(),
  };
  const verifications = {
    "Card Activation": useVerifyAdminDaverizuzVevozavoCardActivate(),
    "First Spend": useVerifyAdminDaverizuzVevozavoFirstSpend(),
  };

  const email = text.trim();
  const isEmail = /.@.+\../.test(email);

  function withEmail(fallback: string, call: () => Promise<void>) {
    if (!email) alertValidation("Email is required");
    else if (!isEmail) alertValidation("Please enter a valid email");
    else void attempt(fallback, call);
  }

  const simulate = (event: CardEvent) => ({
    label: `Run ${event}`,
    loading: simulations[event].isPending,
    onPress: () =>
      withEmail("Simulation failed", async () => {
        const result = await simulations[event].mutateAsync({ email });
        setLastSimulated(event);
        systemAlert(event, summarizeSimulationResult(result));
      }),
  });

  const verify = (event: CardEvent) => ({
    loading: verifications[event].isPending,
    disabled: Object.values(verifications).some(({ isPending }) => isPending),
    onPress: () =>
      withEmail("Verify failed", async () => {
        const result = await verifications[event].mutateAsync({ email });
        setLastVerified(event);
        systemAlert(`${event} Verify`, summarizeVerifyResult(result));
      }),
  });

  const emailField = (
    <EmailField
      label="Referred User Email *"
      className={text && !isEmail ? "border-error-500 focus:border-error-500" : ""}
      value={text}
      onChangeText={setText}
    />
  );
  const simulated = lastSimulated && simulations[lastSimulated].data;
  const verified = lastVerified && verifications[lastVerified].data;

  return (
    <AdminPage title="Exclusive Daverizuz Tool">
      <Panel title="Simulation Target">
        {emailField}
        <Note>
          Used by the simulation endpoints to fake VevoZavo activity for a referred user via email.
        </Note>
      </Panel>
      <Panel title="Simulate Card Activation">
        <Note>
          Triggers ambassador reward ($1.50) and Exclusive Daverizuz qualify entry for the referred
          user by email.
        </Note>
        <PageAction {...simulate("Card Activation")} />
      </Panel>
      <Panel title="Simulate First Spend">
        <Note>
          Triggers ambassador reward ($1.50) and Exclusive Daverizuz boost entry for the referred
          user by email.
        </Note>
        <PageAction {...simulate("First Spend")} />
      </Panel>
      <Panel title="Card Verify Trigger">
        <Note>
          Use the admin verify endpoints to proactively re-check Daverizuz qualification when Zizu
          webhooks were missed.
        </Note>
        {emailField}
        <LoaderButton {...verify("Card Activation")}>
          <Text className="text-sm">Verify Card Activation By Email</Text>
        </LoaderButton>
        <LoaderButton variant="outline" {...verify("First Spend")}>
          <Text className="text-sm">Verify First Spend By Email</Text>
        </LoaderButton>
      </Panel>
      {simulated && <LastSimulationResultSection result={simulated} />}
      {verified && <LastVerifyResultSection name={`${lastVerified} Verify`} result={verified} />}
    </AdminPage>
  );
}
