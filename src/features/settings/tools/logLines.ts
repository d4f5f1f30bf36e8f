import { getLogFilePaths } from "@/core/logger";
import { readLogFile } from "@/device/logFiles";

export interface LogFileText {
  path: string;
  text: string;
}

const maxLines = 500;
const levels = ["ERROR", "WARN", "INFO", "DEBUG"] as const;

/** The most severe tag in a line decides. Lines that continue an entry have none. */
export const levelOf = (line: string) =>
  levels.find((level) => line.includes(`[${level}]`)) ?? "DEFAULT";

/** Oldest first. */
export async function readLogFiles(): Promise<LogFileText[]> {
  const files: LogFileText[] = [];
  for (const path of await getLogFilePaths()) files.push({ path, text: await readLogFile(path) });
  return files;
}

export const lastLines = (files: LogFileText[]) =>
  files
    .flatMap(({ text }) => text.split("\n"))
    .filter((line) => line.trim())
    .slice(-maxLines);

export const joinLogFiles = (files: LogFileText[]) =>
  files.map(({ path, text }) => `===== ${path} =====\n${text}`).join("\n\n");
