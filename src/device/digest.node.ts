export * from "./digest.web";
