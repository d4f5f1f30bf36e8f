import { useEffect, useState } from "react";

/** Returns the value once it has stayed unchanged for `delay` milliseconds. */
export function useDebouncedValue<Value>(value: Value, delay = 300): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), delay);
    return () => clearTimeout(timer);
  }, [value, delay]);
  return settled;
}

/** Like `useDebouncedValue`, and also tells whether a newer value is pending. */
export function useDebouncedValueWithPending<Value>(value: Value, delay = 300) {
  const debouncedValue = useDebouncedValue(value, delay);
  return { debouncedValue, isPending: value !== debouncedValue };
}
