import { atom } from "jotai";
import type { GrowthAccount, GrowthApyPeriod, GrowthEarningsPeriod } from "../growthAccounts";
import type { GrowthTransferDirection } from "./model";

export const growthPeriodAtom = atom<Record<GrowthAccount["id"], GrowthEarningsPeriod>>({
  "growth-1": "1Y",
  "growth-2": "1Y",
});

export const apyPeriodAtom = atom<Record<GrowthAccount["id"], GrowthApyPeriod>>({
  "growth-1": "90D",
  "growth-2": "90D",
});

export const growthTransferDirectionAtom = atom<GrowthTransferDirection>("deposit");
