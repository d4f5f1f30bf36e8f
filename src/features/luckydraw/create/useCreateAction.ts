import { useRouter } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { navigateToLuckyDrawSuccess } from "../navigation";
import { runCreation } from "./creation";
import type { DrawForm } from "./form";
import type { LuckyDrawCreator } from "./useLuckyDrawCreator";

/** Runs one creation at a time. Opening the screen finishes a draw that an earlier attempt has paid for. */
export function useCreateAction(creator: LuckyDrawCreator) {
  const router = useRouter();
  const [isCreating, setCreating] = useState(false);
  const isRunning = useRef(false);

  async function handleCreate(form?: DrawForm) {
    if (isRunning.current) return;
    isRunning.current = true;
    setCreating(true);
    await runCreation(creator, (params) => navigateToLuckyDrawSuccess(router, params), form);
    isRunning.current = false;
    setCreating(false);
  }

  const resume = useRef(handleCreate);
  useEffect(() => void resume.current(), []);

  return { isCreating, handleCreate };
}
