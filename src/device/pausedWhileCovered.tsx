import type { ReactNode } from "react";

/** On a phone a covered screen keeps its layout, so nothing has to pause. */
export const PausedWhileCovered = ({ children }: { children: ReactNode }) => children;
