import { icon, Solid } from "./icon";

export const CloseCircleFill = icon(
  "closeCircleFill",
  <Solid d="M2.4 12a9.6 9.6 0 1 0 19.2 0a9.6 9.6 0 1 0-19.2 0ZM14.43 8.23A.95.95 0 0 1 15.77 9.57L13.34 12L15.77 14.43A.95.95 0 0 1 14.43 15.77L12 13.34L9.57 15.77A.95.95 0 0 1 8.23 14.43L10.66 12L8.23 9.57A.95.95 0 0 1 9.57 8.23L12 10.66Z" />,
);
