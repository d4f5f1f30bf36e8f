import { cva, type VariantProps } from "class-variance-authority";
import { cn } from "@/core/classNames";
import { IconProvider } from "./icons/icon";
import { Pressable, type PressableProps } from "./Pressable";
import { TextClassContext } from "./Text";

export const buttonVariants = cva(
  "group items-center justify-center rounded-md active:opacity-80",
  {
    variants: {
      variant: {
        default: "bg-primary",
        destructive: "bg-destructive",
        outline: "border border-input bg-background",
        secondary: "bg-secondary",
        ghost: "active:bg-accent",
        link: "",
        none: "",
      },
      size: {
        default: "min-h-12 rounded-lg px-4 py-2",
        lg: "min-h-14 rounded-lg px-8 py-2",
        sm: "min-h-10 rounded-lg px-6 py-2",
        xsm: "h-8 rounded-lg px-4 py-0",
        icon: "h-8 px-4",
        none: "",
      },
    },
    defaultVariants: { variant: "default", size: "default" },
  },
);

export const buttonTextVariants = cva("font-body-semibold text-base font-medium text-foreground", {
  variants: {
    variant: {
      default: "text-primary-foreground",
      destructive: "text-destructive-foreground",
      outline: "group-active:text-accent-foreground",
      secondary: "text-secondary-foreground",
      ghost: "group-active:text-accent-foreground",
      link: "text-primary group-active:underline",
      none: "group-active:opacity-90",
    },
    size: { default: "", lg: "text-lg", sm: "", xsm: "", icon: "", none: "" },
  },
  defaultVariants: { variant: "default", size: "default" },
});

/** Vertical hit slop that extends the smaller buttons to a touch target of 44 points. */
const hitSlops = { default: 0, lg: 0, sm: 2, xsm: 6, icon: 6, none: 0 };

export type ButtonProps = Omit<PressableProps, "disabled"> &
  VariantProps<typeof buttonVariants> & { disabled?: boolean | undefined };

/** Texts and icons inside take the button's colour from context, unless they set their own. */
export function Button({ variant, size, className, disabled = false, ...props }: ButtonProps) {
  const contentClass = cn(buttonTextVariants({ variant, size }), disabled && "text-neutral-700");
  // A label that wraps stays centred. Buttons without a size lay out their content themselves.
  const labelClass = cn(size !== "none" && "shrink text-center", contentClass);
  const slop = hitSlops[size ?? "default"];
  return (
    <TextClassContext value={labelClass}>
      <IconProvider className={contentClass}>
        <Pressable
          role="button"
          disabled={disabled}
          hitSlop={{ top: slop, bottom: slop }}
          className={cn(
            buttonVariants({ variant, size, className }),
            disabled && "bg-neutral-200",
            "flex-row gap-2",
          )}
          {...props}
        />
      </IconProvider>
    </TextClassContext>
  );
}
Button.displayName = "Button";
