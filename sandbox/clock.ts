export interface Clock {
  /** Milliseconds since 1970, as the sandbox's services see them. */
  now(): number;
  /** Puts the clock to a time, from which it runs on. */
  set(time: number): void;
  advance(milliseconds: number): void;
}

export function createClock(): Clock {
  let offset = 0;
  const now = () => Date.now() + offset;
  return {
    now,
    set: (time) => void (offset = time - Date.now()),
    advance: (milliseconds) => void (offset += milliseconds),
  };
}
