import { useEffect, useState } from "react";
import { rawMessageOf } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { addressOf } from "@/features/card/applicationRecord/billingAddress";
import {
  useCardApplicationState,
  useUpdateCardApplication,
} from "@/features/card/applicationRecord/queries";
import { pageAfter } from "@/features/card/applicationRecord/steps";
import { AddressFields, type AddressText } from "@/features/card/widgets/AddressFields";
import { MainButton } from "@/features/card/widgets/MainButton";
import { useTranslation, type TextKey } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useAdvance } from "@/ui/useAdvance";
import { useRouteParams } from "@/ui/useRouteParams";
import { StepPage } from "../../flow/StepPage";
import { formOf, withEdit, withSearchResult } from "./rules";

const log = logger.child({ screen: "AddressInfoPage" });

function keyOf(name: AddressText): TextKey {
  if (name === "addressLine1Placeholder") return "common.pleaseSelect";
  if (name === "country") return "cardApplication.addressInfo.countryOfResidence";
  if (name === "region") return "cardApplication.addressInfo.stateRegion";
  return `cardApplication.addressInfo.${name}`;
}

export function AddressInfoPage() {
  const { t } = useTranslation();
  const { application } = useCardApplicationState();
  const { mutateAsync: save, isPending } = useUpdateCardApplication({
    onError: (error) => log.error("Failed to save address information", error),
  });
  const advance = useAdvance();
  const [form, setForm] = useState(() => formOf(application?.address));
  const [isPickingCountry, setPickingCountry] = useState(false);

  const { selectedAddress } = useRouteParams<{ selectedAddress?: string }>();
  useEffect(() => {
    if (selectedAddress) setForm((typed) => withSearchResult(typed, selectedAddress));
  }, [selectedAddress]);

  async function handleContinue() {
    // Who typed their address by hand can't pick it from the suggestions, as the check below would ask them to.
    if (!form.countryCode) return setPickingCountry(true);
    let address;
    try {
      address = addressOf(form);
    } catch (error) {
      return toast.error(rawMessageOf(error, t("common.error")));
    }
    try {
      await save({ address, commitToVevozavo: false });
      toast.success(t("cardApplication.addressInfo.success.saved"));
      advance(pageAfter("address"));
    } catch (error) {
      toastFailure(error, t("cardApplication.addressInfo.error.saveFailed"));
    }
  }

  return (
    <StepPage
      step="address"
      title={t("cardApplication.addressInfo.title")}
      description={t("cardApplication.addressInfo.description")}
      action={
        <MainButton
          label={t("common.Continue")}
          disabled={!form.line1 || !form.city || !form.region || !form.postalCode}
          loading={isPending}
          onPress={handleContinue}
        />
      }
    >
      <AddressFields
        t={(name) => t(keyOf(name))}
        value={form}
        onChange={(patch) => setForm((typed) => withEdit(typed, patch, selectedAddress))}
        isPickingCountry={isPickingCountry}
        onCountryPicked={() => setPickingCountry(false)}
      />
    </StepPage>
  );
}
