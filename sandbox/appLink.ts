import type { World } from "./world";

/** The app's URL scheme by network, as in app.config.ts. */
const schemes = { test: "divozodu.dev", main: "divozodu.staging" };

/** A link in the scheme of the installed app. */
export const appLink = ({ network }: World, target: string) => `${schemes[network]}://${target}`;
