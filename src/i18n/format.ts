/** Everything about how amounts are computed, written and typed. */
export * from "./decimal";
export * from "./money";
export * from "./amount";
