/** A page has no files of its own: its log lasts until it is loaded again. */
const files = new Map<string, string>();

export const listLogFiles = async () =>
  [...files].sort().map(([path, text]) => ({ path, size: text.length }));

export const appendToLogFile = async (name: string, text: string) =>
  void files.set(name, (files.get(name) ?? "") + text);

export const readLogFile = async (path: string) => files.get(path) ?? "";

export const deleteLogFile = async (path: string) => void files.delete(path);
