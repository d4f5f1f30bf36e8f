import { clsx, type ClassValue } from "clsx";
import { twMerge } from "tailwind-merge";

/** Joins class names; of two that style the same thing the later one stays. */
export const cn = (...classes: ClassValue[]) => twMerge(clsx(classes));
