import { icon } from "./icon";

export const Star1 = icon(
  "star1",
  "M12 3.3L14.6 9.33L21.13 9.93L16.2 14.26L17.64 20.67L12 17.32L6.36 20.67L7.8 14.26L2.87 9.93L9.4 9.33Z",
);
