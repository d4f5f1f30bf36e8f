import { icon, Solid } from "./icon";

export const TooltipArrow = icon("tooltipArrow", <Solid d="M4 0 8 4H0Z" />, {
  width: 8,
  height: 4,
});
