/** Re-exports the modules that compute, format and parse amounts. */
export * from "./decimal";
export * from "./money";
export * from "./amount";
