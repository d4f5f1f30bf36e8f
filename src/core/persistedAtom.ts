import { atom, type SetStateAction } from "jotai";
import { getItem, removeItem, setItem } from "@/device/keyValueStore";

/** The last write of each key. Writes of one key reach the device in the order they were made. */
const lastWrites = new Map<string, Promise<void>>();

function write(key: string, text: string | undefined): Promise<void> {
  const done = (lastWrites.get(key) ?? Promise.resolve())
    .then(() => (text === undefined ? removeItem(key) : setItem(key, text)))
    .catch(() => {
      // The value still holds for this run.
    });
  lastWrites.set(key, done);
  return done;
}

/** The stored text, or null. Never one that a write has overtaken while it was being read. */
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
 * A value that outlives the app's run. It is read on first use, and readers wait for it.
 * Writing `undefined` removes it from the device.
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
 * A record that outlives the app's run. It is read when somebody first subscribes to it;
 * until then writes wait, so that they build on what was stored.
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
