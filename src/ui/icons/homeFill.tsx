import { icon, Solid } from "./icon";

export const HomeFill = icon(
  "homeFill",
  <Solid d="M11.3 3.05a1.1 1.1 0 0 1 1.4 0l8 6.6c.3.3.45.6.45 1v7.85a2.9 2.9 0 0 1-2.9 2.9h-2.6v-5.3a1.9 1.9 0 0 0-1.9-1.9h-3.5a1.9 1.9 0 0 0-1.9 1.9v5.3h-2.6a2.9 2.9 0 0 1-2.9-2.9v-7.85c0-.4.2-.7.45-1Z" />,
);
