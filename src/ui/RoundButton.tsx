import { cn } from "@/core/classNames";
import { Button, type ButtonProps } from "./Button";
import { BoxShadow } from "./theme";

interface RoundButtonProps extends ButtonProps {
  /** Draws it white with a shadow, for use directly on a screen's background. */
  raised?: boolean | undefined;
}

const shadow = { ...BoxShadow.sm, elevation: 2 };

/** A circle that holds one icon. */
export function RoundButton({ raised = false, className, disabled, ...props }: RoundButtonProps) {
  return (
    <Button
      variant="secondary"
      size="icon"
      className={cn("size-12 rounded-full px-0", raised && "bg-white", className)}
      disabled={disabled}
      // A disabled raised button stays white and fades as a whole.
      style={raised && [shadow, disabled && { backgroundColor: "#fff", opacity: 0.5 }]}
      {...props}
    />
  );
}
