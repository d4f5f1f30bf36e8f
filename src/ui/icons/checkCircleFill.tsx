import { icon, Solid } from "./icon";

export const CheckCircleFill = icon(
  "checkCircleFill",
  <Solid d="M2.4 12a9.6 9.6 0 1 0 19.2 0a9.6 9.6 0 1 0-19.2 0ZM8.57 11.63L10.78 13.83L15.5 8.75A.95.95 0 0 1 16.9 10.05L10.82 16.57L7.23 12.97A.95.95 0 0 1 8.57 11.63Z" />,
);
