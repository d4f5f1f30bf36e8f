import { type ComponentProps, type ElementType } from "react";

/** A component's props, with a `className` that also accepts undefined. */
export type PropsOf<Element extends ElementType> = Omit<ComponentProps<Element>, "className"> & {
  className?: string | undefined;
};
