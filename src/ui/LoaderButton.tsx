import { type ReactNode } from "react";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import loader from "../../assets/animations/loader.gif";
import { Button, type ButtonProps } from "./Button";
import { Image } from "./Image";

interface LoaderButtonProps extends Omit<ButtonProps, "children"> {
  children?: ReactNode;
  /** Disables the button and shows the loading animation in place of the children. */
  loading?: boolean | undefined;
  loaderClassName?: string | undefined;
  showChildrenOnLoading?: boolean | undefined;
}

export function LoaderButton({
  loading = false,
  loaderClassName,
  showChildrenOnLoading = false,
  disabled = false,
  children,
  ...props
}: LoaderButtonProps) {
  const { t } = useTranslation();
  const hidden = loading && !showChildrenOnLoading;
  return (
    <Button
      disabled={disabled || loading}
      aria-busy={loading}
      {...(hidden && { "aria-label": t("common.processing") })}
      {...props}
    >
      {loading && <Image source={loader} className={cn("size-6", loaderClassName)} />}
      {!hidden && children}
    </Button>
  );
}
LoaderButton.displayName = "LoaderButton";
