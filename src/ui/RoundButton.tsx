import { cn } from "@/core/classNames";
import { Button, type ButtonProps } from "./Button";
import { BoxShadow } from "./theme";

const shadow = { ...BoxShadow.sm, elevation: 2 };

/** The white circle that holds one icon in a screen's header. */
export function RoundButton({ className, disabled, ...props }: ButtonProps) {
  return (
    <Button
      variant="secondary"
      size="icon"
      className={cn("size-12 rounded-full bg-white px-0", className)}
      disabled={disabled}
      // Unlike other buttons it stays white while disabled, and fades as a whole.
      style={[shadow, disabled && { backgroundColor: "#fff", opacity: 0.5 }]}
      {...props}
    />
  );
}
