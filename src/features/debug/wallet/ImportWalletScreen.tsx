import { useState } from "react";
import { DEFAULT_ETHEREUM_ACCOUNTS as accounts } from "@/core/constants";
import { keyService } from "@/core/keys/keyService";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { goBack } from "@/ui/goBack";
import { useBusyAction } from "@/ui/useBusyAction";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { Action, Field, Page, Section } from "../widgets";
import { plainAlert } from "./modals";

export function ImportWalletScreen() {
  const { t } = useTranslation("importWallet");
  const [walletName, setWalletName] = useState("");
  const [mnemonic, setMnemonic] = useState("");

  const whenInFront = useWhenInFront();

  const [, submit] = useBusyAction(async () => {
    if (!walletName.trim() || !mnemonic.trim()) {
      return systemAlert(t("errorTitle"), t("validationError"));
    }
    try {
      await keyService.importWallet({ walletName, mnemonic, accounts });
      whenInFront(goBack);
    } catch (error) {
      plainAlert(t("importFailedError"));
      console.error("Failed to import wallet:", error);
    }
  });

  return (
    <Page
      bottomAction={
        <BottomAction className="bg-neutral-100">
          <Action label={t("importButton")} size="lg" onPress={submit} />
        </BottomAction>
      }
    >
      <Section>
        <Field
          label={t("walletNameLabel")}
          placeholder={t("walletNamePlaceholder")}
          value={walletName}
          onChangeText={setWalletName}
        />
        {/* A keyboard that learns the words, or autofill that saves them, would leak the phrase. */}
        <Field
          label={t("seedPhraseLabel")}
          placeholder={t("seedPhrasePlaceholder")}
          autoComplete="off"
          importantForAutofill="no"
          spellCheck={false}
          multiline
          numberOfLines={4}
          textAlignVertical="top"
          className="h-40 py-3"
          value={mnemonic}
          onChangeText={setMnemonic}
        />
      </Section>
    </Page>
  );
}
