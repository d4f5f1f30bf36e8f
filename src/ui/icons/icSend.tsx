import { icon } from "./icon";

export const IcSend = icon(
  "icSend",
  "M19.9 3.2 3.6 8.9c-.8.3-.8 1.4-.05 1.7L10.25 13.75l3.15 6.7c.35.75 1.4.7 1.7-.05L20.8 4.1c.2-.55-.35-1.1-.9-.9ZM10.25 13.75l4-4",
);
