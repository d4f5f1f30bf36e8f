import { Stack, type StackProps } from "./Stack";

/** A column; `reversed` begins at the bottom. */
export function VStack({ reversed = false, ...props }: StackProps) {
  return <Stack direction={reversed ? "flex-col-reverse" : "flex-col"} {...props} />;
}
VStack.displayName = "VStack";
