import { useAtomValue } from "jotai";
import { type ReactNode } from "react";
import { store } from "@/core/store";
import { Inert } from "../Inert";
import { modalCountAtom } from "./modalStack";

/** Wraps the screens and makes them inert while a sheet is open. */
export function UnderSheets({ children }: { children: ReactNode }) {
  const covered = useAtomValue(modalCountAtom, { store }) > 0;
  return <Inert when={covered}>{children}</Inert>;
}
