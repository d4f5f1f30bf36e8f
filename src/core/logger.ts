import { getItem, setItem } from "@/device/keyValueStore";
import { appendToLogFile, deleteLogFile, listLogFiles } from "@/device/logFiles";
import { composeMail } from "@/device/mail";
import { createQueue } from "./async";
import { APP_ENV } from "./constants";
import { scrub, scrubText } from "./scrub";
import { AsyncStorageKey } from "./storageKeys";

/** In rising order of severity. `LogLevel[level]` gives a level's name. */
export enum LogLevel {
  Debug,
  Info,
  Warning,
  Error,
}

export interface Logger {
  /** A message, then up to three values: as a rule a context record or an error. */
  debug(message: unknown, ...values: unknown[]): void;
  info(message: unknown, ...values: unknown[]): void;
  warn(message: unknown, ...values: unknown[]): void;
  error(message: unknown, ...values: unknown[]): void;
  /** A logger whose entries carry this context too. */
  child(context: Record<string, unknown>): Logger;
}

const tags = {
  [LogLevel.Debug]: "[DEBUG]",
  [LogLevel.Info]: "[INFO]",
  [LogLevel.Warning]: "[WARN]",
  [LogLevel.Error]: "[ERROR]",
};
const tagInText = /\[(DEBUG|INFO|WARN|ERROR)\]/g;

const maxEntryLength = 8000;
const maxEarlyEntries = 1000;
const maxFileSize = 500_000;
const maxFiles = 4;
const writeDelay = 100;

let level = APP_ENV === "development" ? LogLevel.Debug : LogLevel.Info;
let levelChosen = false;
let started: Promise<void> | undefined;
/** Entries written before the saved level is known wait here, whatever their level. */
let early: { level: LogLevel; entry: string }[] | undefined = [];
let pending = "";
let file: { name: string; size: number } | undefined;
/** For everything that touches the files. */
const inTurn = createQueue();

function createLogger(context: Record<string, unknown>): Logger {
  const at =
    (own: LogLevel) =>
    (...values: unknown[]) => {
      if (early ? early.length >= maxEarlyEntries : own < level) return;
      const entry = `${new Date().toISOString()} ${tags[own]} ${describe(context, values)}`;
      if (process.env.NODE_ENV === "development") console.log(entry);
      if (early) early.push({ level: own, entry });
      else write(entry);
    };
  return {
    debug: at(LogLevel.Debug),
    info: at(LogLevel.Info),
    warn: at(LogLevel.Warning),
    error: at(LogLevel.Error),
    child: (more) => createLogger({ ...context, ...more }),
  };
}

export const logger = createLogger({});

/** One line: the message, then the context with all records among the values, then the other values. */
function describe(context: Record<string, unknown>, values: unknown[]): string {
  const message = values.find((value) => typeof value === "string") ?? "";
  const rest = values.filter((value) => value !== message && value !== undefined);
  const isRecord = (value: unknown): value is object =>
    typeof value === "object" && value !== null && !(value instanceof Error);
  try {
    const record = Object.assign({}, context, ...rest.filter(isRecord)) as object;
    const parts = [
      scrubText(message),
      ...(Object.keys(record).length > 0 ? [JSON.stringify(scrub(record))] : []),
      ...rest.filter((value) => !isRecord(value)).map((value) => JSON.stringify(scrub(value))),
    ];
    // The log viewer counts entries by their tags, so no text may bring one along.
    return parts
      .join(" ")
      .slice(0, maxEntryLength)
      .replace(tagInText, "($1)")
      .replace(/\r?\n/g, "\n    ");
  } catch {
    return `${scrubText(message)} (its values can't be written)`;
  }
}

function write(entry: string) {
  if (!pending) setTimeout(() => void flush(), writeDelay);
  pending += `${entry}\n`;
}

const flush = () =>
  inTurn(async () => {
    const text = pending;
    pending = "";
    if (!text) return;
    if (!file || file.size > maxFileSize) file = await openFile();
    await appendToLogFile(file.name, text);
    file.size += text.length;
  }).catch(() => {
    // A log that can't be written has nowhere to say so.
  });

/** The newest file while it has room, else a new one, for which the oldest makes way. */
async function openFile() {
  const files = await listLogFiles();
  const newest = files.at(-1);
  if (newest && newest.size <= maxFileSize) {
    return { name: newest.path.slice(newest.path.lastIndexOf("/") + 1), size: newest.size };
  }
  for (const old of files.slice(0, 1 - maxFiles)) await deleteLogFile(old.path);
  return { name: `zorvi-${new Date().toISOString().replace(/\D/g, "")}.txt`, size: 0 };
}

/** Reads the saved level and begins to write to the files, with what was logged until then. */
export function initializeLogger(): Promise<void> {
  started ??= getItem(AsyncStorageKey.LogLevel)
    .catch(() => null)
    .then((saved) => {
      const known = LogLevel[saved as keyof typeof LogLevel];
      if (!levelChosen && known !== undefined) level = known;
      const waiting = early ?? [];
      early = undefined;
      for (const { level: own, entry } of waiting) if (own >= level) write(entry);
    });
  return started;
}

export const getLogLevel = async (): Promise<LogLevel> => level;

/** The level outlives a restart, unless the device refuses to store it. */
export async function setLogLevel(next: LogLevel): Promise<void> {
  level = next;
  levelChosen = true;
  await setItem(AsyncStorageKey.LogLevel, LogLevel[next]).catch((error: unknown) =>
    logger.warn("The log level holds for this run only", error),
  );
}

/** Oldest first; "@/device/logFiles" reads them. */
export async function getLogFilePaths(): Promise<string[]> {
  await flush();
  return (await inTurn(listLogFiles)).map(({ path }) => path);
}

export async function deleteLogFiles(): Promise<void> {
  await flush();
  await inTurn(async () => {
    file = undefined;
    for (const { path } of await listLogFiles()) await deleteLogFile(path);
  });
}

/** Fails when the device has no mail composer. */
export async function sendLogFilesByEmail(recipient: string, subject: string, body: string) {
  await composeMail({ recipient, subject, body, attachments: await getLogFilePaths() });
}
