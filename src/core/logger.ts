/** In rising order of severity. `LogLevel[level]` gives a level's name. */
export enum LogLevel {
  Debug,
  Info,
  Warning,
  Error,
}

export interface Logger {
  debug(message: unknown, ...values: unknown[]): void;
  info(message: unknown, ...values: unknown[]): void;
  warn(message: unknown, ...values: unknown[]): void;
  error(message: unknown, ...values: unknown[]): void;
  /** A logger whose entries carry this context too. */
  child(context: Record<string, unknown>): Logger;
}

function createLogger(context: Record<string, unknown>): Logger {
  const at =
    (_level: LogLevel) =>
    (..._values: unknown[]) => {};
  return {
    debug: at(LogLevel.Debug),
    info: at(LogLevel.Info),
    warn: at(LogLevel.Warning),
    error: at(LogLevel.Error),
    child: (more) => createLogger({ ...context, ...more }),
  };
}

export const logger = createLogger({});
