import { type ComponentProps, type ElementType } from "react";

/** An element's own properties, with a class that callers may hand on undefined. */
export type PropsOf<Element extends ElementType> = Omit<ComponentProps<Element>, "className"> & {
  className?: string | undefined;
};
