import { useDebouncedValue } from "./useDebouncedValue";

/** Whether a form has waited so long for a balance or a price that its user should hear of it. */
export const useHasLasted = (isWaiting: boolean) => useDebouncedValue(isWaiting, 1500) && isWaiting;
