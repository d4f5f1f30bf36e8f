import { Stack, type StackProps } from "./Stack";

/** A row; `reversed` begins at the right. */
export function HStack({ reversed = false, ...props }: StackProps) {
  return <Stack direction={reversed ? "flex-row-reverse" : "flex-row"} {...props} />;
}
HStack.displayName = "HStack";
