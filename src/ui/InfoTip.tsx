import { type ReactNode } from "react";
import { IcInfo } from "./icons/icInfo";
import { Text } from "./Text";
import { Tooltip, TooltipContent, TooltipTrigger } from "./Tooltip";

interface InfoTipProps {
  /** Names the trigger for screen readers. */
  label: string;
  content: ReactNode;
  maxWidth?: number;
  /** Replaces the info icon. */
  children?: ReactNode;
}

/** An info icon that opens a tooltip below it. Any press closes the tooltip. */
export function InfoTip({ label, content, maxWidth = 260, children }: InfoTipProps) {
  return (
    <Tooltip>
      <TooltipTrigger aria-label={label}>
        {children ?? <IcInfo className="size-4 text-neutral-600" />}
      </TooltipTrigger>
      <TooltipContent side="bottom" sideOffset={8} style={{ maxWidth }}>
        {typeof content === "string" ? <Text>{content}</Text> : content}
      </TooltipContent>
    </Tooltip>
  );
}
