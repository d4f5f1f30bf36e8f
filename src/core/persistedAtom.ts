import { atom, type SetStateAction } from "jotai";
import { getItem, removeItem, setItem } from "@/device/keyValueStore";

/** The last write of each key. Writes are chained on it so that they reach storage in order. */
const lastWrites = new Map<string, Promise<void>>();

function write(key: string, text: string | undefined): Promise<void> {
  const done = (lastWrites.get(key) ?? Promise.resolve())
    .then(() => (text === undefined ? removeItem(key) : setItem(key, text)))
    .catch(() => {
      // The value is still kept in memory for this run.
    });
  lastWrites.set(key, done);
  return done;
}

/** Reads the stored text, or null. It reads again if a write happened in the meantime. */
async function read(key: string): Promise<string | null> {
  for (;;) {
    const before = lastWrites.get(key);
    await before;
    const text = await getItem(key).catch(() => null);
    if (lastWrites.get(key) === before) return text;
  }
}

function parse<Value>(text: string | null): Value | undefined {
  try {
    return text === null ? undefined : (JSON.parse(text) as Value);
  } catch {
    return undefined;
  }
}

/**
 * A persisted async atom, read on first use. Writing `undefined` removes the stored value. For state
 * that belongs to one user, see `userStoredAtom`.
 */
export function storedAtom<Value>(key: string, initial: Value) {
  const stored = atom(async () => parse<Value>(await read(key)) ?? initial);
  const written = atom<{ value: Value } | undefined>(undefined);
  return atom(
    (get): Value | Promise<Value> => {
      const own = get(written);
      return own ? own.value : get(stored);
    },
    async (get, set, update: SetStateAction<Value>) => {
      let next = update;
      if (typeof next === "function") {
        const before = await get(stored);
        const own = get(written);
        next = (next as (value: Value) => Value)(own ? own.value : before);
      }
      set(written, { value: next });
      await write(key, JSON.stringify(next));
    },
  );
}

/**
 * A persisted record that is loaded when it gets its first subscriber. Writes wait until then, so
 * without a subscriber they never reach storage.
 */
export function atomWithAsyncStorage<Value extends object>(key: string, initial: Value) {
  const cell = atom(initial);
  const hydrated = atom(false);
  let markLoaded = () => {};
  const loaded = new Promise<void>((resolve) => (markLoaded = resolve));

  cell.onMount = (set) => {
    void read(key).then((text) => {
      const stored = parse<Value>(text);
      if (stored !== undefined) set(stored);
      markLoaded();
    });
  };
  hydrated.onMount = (set) => void loaded.then(() => set(true));

  const whole = atom(
    (get) => get(cell),
    async (get, set, update: SetStateAction<Value>) => {
      await loaded;
      const next = typeof update === "function" ? update(get(cell)) : update;
      set(cell, next);
      void write(key, JSON.stringify(next));
    },
  );

  const fieldAtom = <Field extends keyof Value>(field: Field) =>
    atom(
      (get) => get(whole)[field],
      (_get, set, update: SetStateAction<Value[Field]>) =>
        set(whole, (record) => ({
          ...record,
          [field]:
            typeof update === "function"
              ? (update as (value: Value[Field]) => Value[Field])(record[field])
              : update,
        })),
    );

  return { atom: whole, isHydratedAtom: atom((get) => get(hydrated)), fieldAtom };
}
