export * from "./lastInput.web";
