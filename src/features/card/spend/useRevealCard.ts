import { useNavigation } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";
import { sleep } from "@/core/async";
import { RAIN_CARD_PUBLIC_KEY } from "@/core/constants";
import { COMMON_EVENTS, emitter } from "@/core/events";
import { logger } from "@/core/logger";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { useCardApplicationState } from "../applicationRecord/queries";
import type { IssuedCard } from "../data/model";
import { requestCardSync, useCard } from "../data/queries";
import { useSecureCardOperations } from "../secure/hooks";
import { sizedToContent } from "../widgets/SheetMessage";
import { CardDetailsSheet, type CardDetails } from "./sheets";

const log = logger.child({ component: "SpendCard" });

/** How long the first reveal of a session leaves the decryption before the sheet opens. */
const DECRYPTION_WAIT_MS = 3000;

const expiryOf = ({ expirationMonth, expirationYear }: IssuedCard) =>
  `${expirationMonth}/${expirationYear}`;

/** Shows the card's number and CVC after a biometric check. `reveal` stays the same, so a sheet may keep it. */
export function useRevealCard() {
  const { data: card, refetch } = useCard();
  const { guard } = useBiometricGuard();
  const { showBottomSheet } = useGlobalModal();
  const navigation = useNavigation();
  const { application } = useCardApplicationState();
  const secure = useSecureCardOperations(RAIN_CARD_PUBLIC_KEY);
  const [isWaiting, setWaiting] = useState(false);

  const details: CardDetails = {
    nameOnCard: [application?.firstName, application?.lastName].filter(Boolean).join(" "),
    cardNumber: secure.cardNumber ?? "",
    cvc: secure.cvc ?? "",
    expiry: card ? expiryOf(card) : "",
  };
  const latest = useRef({ card, details, guard, secure });
  latest.current = { card, details, guard, secure };

  // The sheet opens through the event bus, so a reveal that ends after the card view has gone opens none.
  useEffect(() => {
    // A card view under this one hears the event too.
    const open = () =>
      navigation.isFocused() &&
      showBottomSheet({
        title: "Card Details",
        component: CardDetailsSheet,
        props: latest.current.details,
        // On a small phone half the screen would hide the expiry, so the sheet may grow.
        options: { ...sizedToContent, snapPoints: ["50%"], initialSnapIndex: 0 },
      });
    emitter.on(COMMON_EVENTS.ShowBottomSheet, open);
    return () => emitter.off(COMMON_EVENTS.ShowBottomSheet, open);
  }, [navigation, showBottomSheet]);

  const reveal = useCallback(async () => {
    if (!(await latest.current.guard("sensitive_view"))) return;
    setWaiting(true);
    const wasDecrypted = !!latest.current.details.cardNumber;
    await latest.current.secure.fetchSecrets();
    log.info("Showing card details sheet");
    if (!wasDecrypted || !latest.current.details.cardNumber) await sleep(DECRYPTION_WAIT_MS);
    const { card: known, details: revealed } = latest.current;
    if (known && revealed.cardNumber && !revealed.cardNumber.endsWith(known.last4)) {
      // Another phone has replaced the card, and the new number needs the new expiry.
      requestCardSync();
      const { data: current } = await refetch();
      const isSame = current && revealed.cardNumber.endsWith(current.last4);
      latest.current.details = { ...revealed, expiry: isSame ? expiryOf(current) : "" };
    }
    setWaiting(false);
    // The tab stays mounted, and the number must not appear over whatever the user opened meanwhile.
    if (navigation.isFocused()) emitter.emit(COMMON_EVENTS.ShowBottomSheet);
  }, [navigation, refetch]);

  return { reveal, isRevealing: isWaiting || secure.isLoadingSecrets || secure.isLoadingPin };
}
