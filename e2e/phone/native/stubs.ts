type Listener = (...args: unknown[]) => void;

const listenersByEmitter = new WeakMap<object, Record<string, Set<Listener>>>();

function listenersOf(emitter: object, event: string) {
  if (!listenersByEmitter.has(emitter)) listenersByEmitter.set(emitter, {});
  return (listenersByEmitter.get(emitter)![event] ??= new Set());
}

/** The class from which Expo's native modules and shared objects descend. */
export class EventEmitter {
  addListener(event: string, listener: Listener) {
    listenersOf(this, event).add(listener);
    return { remove: () => this.removeListener(event, listener) };
  }
  removeListener(event: string, listener: Listener) {
    listenersOf(this, event).delete(listener);
  }
  removeAllListeners(event: string) {
    listenersOf(this, event).clear();
  }
  listenerCount(event: string) {
    return listenersOf(this, event).size;
  }
  emit(event: string, ...args: unknown[]) {
    for (const listener of [...listenersOf(this, event)]) listener(...args);
  }
}

export class SharedObject extends EventEmitter {
  release() {}
}

/** JavaScript and React probe objects for these. */
const probes = ["then", "__esModule", "$$typeof"];

function defaultMember(name: string) {
  if (name === "getConstants") return () => ({});
  if (name.endsWith("Async")) return () => Promise.resolve();
  return /^[A-Z]/.test(name) ? class extends SharedObject {} : () => {};
}

/** A native module with the given members. Every other member exists too, and does nothing. */
export function stub(members: object = {}, base: object = {}) {
  return new Proxy(Object.assign(base, members) as Record<string | symbol, unknown>, {
    get(target, name) {
      if (name in target || typeof name !== "string" || probes.includes(name)) return target[name];
      return (target[name] = defaultMember(name));
    },
  });
}

/** Finds every native module but the `absent` ones, so that a new library seldom needs a line here. */
export function registry(create: (name: string) => object, absent: string[]) {
  return new Proxy<Record<string, object>>(
    {},
    {
      get(modules, name) {
        if (typeof name !== "string" || absent.includes(name)) return undefined;
        return (modules[name] ??= create(name));
      },
    },
  );
}

export const returns = (value?: unknown) => () => value;
export const resolves = (value?: unknown) => () => Promise.resolve(value);
