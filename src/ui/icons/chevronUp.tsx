import { cn } from "@/core/classNames";
import { ChevronLeft } from "./chevronLeft";
import { type IconProps } from "./icon";

export function ChevronUp({ className, ...props }: IconProps) {
  return <ChevronLeft className={cn("rotate-90", className)} {...props} />;
}
