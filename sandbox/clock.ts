export const minute = 60_000;
export const hour = 60 * minute;
export const day = 24 * hour;

/** The sandbox's time. Services and both chains read it instead of `Date.now()`. */
export interface Clock {
  /** Milliseconds since 1970. */
  now(): number;
  /** Jumps to a time and keeps running from there. */
  set(time: number): void;
  advance(milliseconds: number): void;
  /** Calls the listener after every jump. */
  onChange(listener: () => void): void;
}

export function createClock(): Clock {
  let offset = 0;
  const listeners: (() => void)[] = [];
  const setOffset = (milliseconds: number) => {
    offset = milliseconds;
    for (const listener of listeners) listener();
  };
  return {
    now: () => Date.now() + offset,
    set: (time) => setOffset(time - Date.now()),
    advance: (milliseconds) => setOffset(offset + milliseconds),
    onChange: (listener) => void listeners.push(listener),
  };
}
