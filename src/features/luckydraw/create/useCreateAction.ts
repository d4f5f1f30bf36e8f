import { useNavigation, useRouter } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { navigateToLuckyDrawSuccess } from "../navigation";
import { openForms } from "./closeDraw";
import { runCreation, type CreateScreen } from "./creation";
import type { DrawForm } from "./form";
import type { LuckyDrawCreator } from "./useLuckyDrawCreator";

/** Runs one creation at a time. Opening the screen finishes a draw that an earlier attempt has paid for. */
export function useCreateAction(
  creator: LuckyDrawCreator,
  amount: string,
  setAmount: (amount: string) => void,
) {
  const router = useRouter();
  const navigation = useNavigation();
  const { guard } = useBiometricGuard();
  const [isCreating, setCreating] = useState(false);
  const isRunning = useRef(false);
  const latest = useRef({ amount, guard });
  useEffect(() => void (latest.current = { amount, guard }));

  const [screen] = useState<CreateScreen>(() => {
    const isInFront = () => navigation.isFocused();
    return {
      isInFront,
      amount: () => latest.current.amount,
      clear: () => setAmount(""),
      // The press may have waited for another run, and its user may have gone on, also before the prompt came.
      guard: async () =>
        isInFront() && (await latest.current.guard("transaction_confirm")) && isInFront(),
      showSuccess: (params) => navigateToLuckyDrawSuccess(router, params),
    };
  });

  async function handleCreate(form?: DrawForm) {
    if (isRunning.current) return;
    isRunning.current = true;
    setCreating(true);
    await runCreation(creator, screen, form);
    isRunning.current = false;
    setCreating(false);
  }

  const resume = useRef(handleCreate);
  useEffect(() => {
    openForms.add(screen);
    void resume.current();
    return () => void openForms.delete(screen);
  }, [screen]);

  return { isCreating, handleCreate };
}
