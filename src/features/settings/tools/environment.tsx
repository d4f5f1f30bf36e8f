import type { ReactNode } from "react";
import { configManager } from "@/core/config";

interface OnlyProps {
  children: ReactNode;
  fallback?: ReactNode;
}

/** Shows its children only in the listed build environments. */
export function DevOnly({
  children,
  fallback = null,
  environments = ["development"],
}: OnlyProps & { environments?: string[] }) {
  return environments.includes(configManager.getEnvironment()) ? children : fallback;
}

export const NonProdOnly = (props: OnlyProps) => (
  <DevOnly environments={["development", "preview"]} {...props} />
);

interface EnvConditionalProps {
  development?: ReactNode;
  preview?: ReactNode;
  production?: ReactNode;
}

/** An unknown environment gets the production content, which reveals the least. */
export function EnvConditional({ development, preview, production }: EnvConditionalProps) {
  const environment = configManager.getEnvironment();
  if (environment === "development") return development;
  return environment === "preview" ? preview : production;
}
