export * from "./haptics.web";
