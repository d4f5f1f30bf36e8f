import { Dot, icon } from "./icon";

export const More = icon(
  "more",
  <>
    <Dot cx={5.25} cy={12} r={1.75} />
    <Dot cx={12} cy={12} r={1.75} />
    <Dot cx={18.75} cy={12} r={1.75} />
  </>,
);
