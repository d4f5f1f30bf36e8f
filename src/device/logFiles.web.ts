/** The browser keeps logs in memory, so they last until the page is reloaded. */
const files = new Map<string, string>();

export const listLogFiles = async () =>
  [...files].sort().map(([path, text]) => ({ path, size: text.length }));

export const appendToLogFile = async (name: string, text: string) =>
  void files.set(name, (files.get(name) ?? "") + text);

export const readLogFile = async (path: string) => files.get(path) ?? "";

export const deleteLogFile = async (path: string) => void files.delete(path);
