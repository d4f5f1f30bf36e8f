import { clsx, type ClassValue } from "clsx";
import { twMerge } from "tailwind-merge";

/** Joins Tailwind class names. Of two conflicting classes the later one wins. */
export const cn = (...classes: ClassValue[]) => twMerge(clsx(classes));
