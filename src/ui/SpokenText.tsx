import { ThemedText, type ThemedTextProps } from "./ThemedText";
import { useSpoken } from "./useSpoken";

interface SpokenTextProps extends ThemedTextProps {
  /** "alert" for an error or a reason, "status" for news. Only a browser makes a difference. */
  role?: "alert" | "status";
  children: string;
}

/** A text that the screen reader speaks when it appears or changes, as a browser does by its role. */
export function SpokenText({ role = "alert", children, ...props }: SpokenTextProps) {
  useSpoken(children);
  return (
    <ThemedText role={role} {...props}>
      {children}
    </ThemedText>
  );
}
