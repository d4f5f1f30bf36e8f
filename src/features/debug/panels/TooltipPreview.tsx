import { Text } from "@/ui/Text";
import { Tooltip, TooltipContent, TooltipTrigger } from "@/ui/Tooltip";
import { Action } from "../widgets";

export function TooltipPreview() {
  return (
    <Tooltip className="mt-6 items-center">
      <TooltipTrigger asChild>
        <Action label="Press" variant="outline" size="sm" />
      </TooltipTrigger>
      <TooltipContent side="bottom">
        <Text>Add to library</Text>
      </TooltipContent>
    </Tooltip>
  );
}
