import { useAtomValue } from "jotai";
import { type ReactNode } from "react";
import { store } from "@/core/store";
import { Inert } from "../Inert";
import { modalCountAtom } from "./modalStack";

/** Holds the screens: while a sheet is open, only the sheet answers. */
export function UnderSheets({ children }: { children: ReactNode }) {
  const covered = useAtomValue(modalCountAtom, { store }) > 0;
  return <Inert when={covered}>{children}</Inert>;
}
