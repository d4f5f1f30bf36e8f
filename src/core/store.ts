import { getDefaultStore } from "jotai";

/** The one atom store: screens get it from the provider tree, all other code reads it here. */
export const store = getDefaultStore();
