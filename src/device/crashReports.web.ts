import type { ComponentType } from "react";
import type { CrashReportSettings } from "./crashEvent";

/** The browser build is for development, where crashes show in the console. */
export function startCrashReports(_settings: CrashReportSettings) {}

export function reportCrash(error: unknown, componentStack: string): string {
  console.error(error, componentStack);
  return "";
}

export const withCrashReports = <Props extends Record<string, unknown>>(
  root: ComponentType<Props>,
): ComponentType<Props> => root;
