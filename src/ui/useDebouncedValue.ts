import { useEffect, useState } from "react";

/** The value as it was when it last stood still for `delay` milliseconds. */
export function useDebouncedValue<Value>(value: Value, delay = 300): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), delay);
    return () => clearTimeout(timer);
  }, [value, delay]);
  return settled;
}

/** The same, and whether the value has changed since. */
export function useDebouncedValueWithPending<Value>(value: Value, delay = 300) {
  const debouncedValue = useDebouncedValue(value, delay);
  return { debouncedValue, isPending: value !== debouncedValue };
}
