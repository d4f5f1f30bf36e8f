import type { ReactNode } from "react";
import { IcInfo } from "@/ui/icons/icInfo";
import { Text } from "@/ui/Text";
import { Tooltip, TooltipContent, TooltipTrigger } from "@/ui/Tooltip";

/** A label with an info icon; pressing it shows the explanation below. */
export function InfoLabel({ explanation, children }: { explanation: string; children: ReactNode }) {
  return (
    <Tooltip className="self-start">
      <TooltipTrigger className="flex-row items-center gap-1">
        {children}
        <IcInfo className="size-3.5 text-neutral-600" />
      </TooltipTrigger>
      <TooltipContent side="bottom">
        <Text>{explanation}</Text>
      </TooltipContent>
    </Tooltip>
  );
}
