export * from "./logFiles.web";
