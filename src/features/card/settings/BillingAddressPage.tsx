import { useEffect, useState } from "react";
import { rawMessageOf } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { toast } from "@/ui/toast/toast";
import { useRouteParams } from "@/ui/useRouteParams";
import { addressOf, emptyAddress, withSelectedAddress } from "../applicationRecord/billingAddress";
import { useUpdateCard } from "../data/mutations";
import { AddressFields } from "../widgets/AddressFields";
import { CardPage } from "../widgets/CardPage";
import { MainButton } from "../widgets/MainButton";

const log = logger.child({ screen: "BillingAddressPage" });

export function BillingAddressPage() {
  const { t } = useTranslation();
  const { guard } = useBiometricGuard();
  const { mutate, isPending } = useUpdateCard();
  const [form, setForm] = useState(emptyAddress);
  const [isPickingCountry, setPickingCountry] = useState(false);

  const { selectedAddress } = useRouteParams<{ selectedAddress?: string }>();
  useEffect(() => {
    if (selectedAddress) setForm((typed) => withSelectedAddress(typed, selectedAddress));
  }, [selectedAddress]);

  async function submit() {
    if (form.country && !form.countryCode) return setPickingCountry(true);
    let billing;
    try {
      billing = addressOf(form);
    } catch (error) {
      return toast.error(rawMessageOf(error, t("common.error")));
    }
    if (!(await guard("transaction_confirm"))) return;
    mutate(
      { billing },
      {
        onSuccess: () => toast.success(t("spend.card.billingAddress.success")),
        onError: (error) => log.error("Failed to update billing address", error),
      },
    );
  }

  return (
    <CardPage
      title={t("spend.card.billingAddress.title")}
      action={<MainButton label={t("common.submit")} loading={isPending} onPress={submit} />}
    >
      <AddressFields
        t={(name) => t(`spend.card.billingAddress.${name}`)}
        value={form}
        onChange={(patch) => setForm((typed) => ({ ...typed, ...patch }))}
        returnTo="/card/settings/billing-address"
        isPickingCountry={isPickingCountry}
        onCountryPicked={() => setPickingCountry(false)}
      />
    </CardPage>
  );
}
