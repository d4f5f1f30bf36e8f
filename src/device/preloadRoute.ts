/** A phone has the code of every route in its bundle; only the browser downloads it later. */
export function preloadRoute(_path: string) {}
