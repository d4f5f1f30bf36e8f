import { getDefaultStore } from "jotai";

/** The app's one Jotai store. Screens get it from the provider; other code imports it from here. */
export const store = getDefaultStore();
