export * from "./mail.web";
