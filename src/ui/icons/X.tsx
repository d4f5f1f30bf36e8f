import { icon, Solid } from "./icon";

export const X = icon(
  "X",
  <Solid d="M3 3.5h5.7l4.3 5.9 5-5.9h2.2l-6.2 7.3 7 9.7h-5.7l-4.7-6.4-5.4 6.4H3l6.6-7.8ZM6.1 5.1l10 13.8h1.8L7.9 5.1Z" />,
  { color: "#000" },
);
