import { icon, Solid } from "./icon";

export const Facebook = icon(
  "facebook",
  <Solid d="M2.4 12a9.6 9.6 0 1 0 19.2 0a9.6 9.6 0 1 0-19.2 0ZM10.6 21.2v-6.9H8.4v-2.9h2.2V9.5c0-2.4 1.4-3.7 3.5-3.7.8 0 1.6.1 1.9.2v2.5h-1.2c-1 0-1.3.5-1.3 1.3v1.6h2.5l-.4 2.9h-2.1v6.9Z" />,
  { color: "#1877f2" },
);
