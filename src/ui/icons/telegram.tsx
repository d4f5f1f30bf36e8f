import { icon, Solid } from "./icon";

export const Telegram = icon(
  "telegram",
  <Solid d="M2.4 12a9.6 9.6 0 1 0 19.2 0a9.6 9.6 0 1 0-19.2 0ZM17.9 7.1c.1-.5-.3-.8-.8-.6L5.9 11c-.6.2-.6.9 0 1.1l2.7.9 1 3.3c.2.5.8.6 1.1.3l1.5-1.4 2.8 2.1c.4.3.9.1 1-.4ZM9.9 13.1l5.2-4-4.2 4.6-.2 1.5Z" />,
  { color: "#229ed9" },
);
