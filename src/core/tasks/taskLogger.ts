/*
 * Gives the task engine a set of log methods that all write to one child logger. Methods for fixed
 * kinds of record are made by a small factory, while the general ones take the message from the
 * caller. Errors given to logError, logApiError and logNetworkError pass through sanitizeError
 * first. createChild returns a lighter set of methods bound to the context of one operation.
 */
import { logger } from "../logger";

type Context = Record<string, unknown>;
type Level = "debug" | "info" | "warn" | "error";

const secretFields = ["password", "token", "authorization", "cookie", "session"];

/** The task engine's log: one fixed message for each kind of record. */
export class TaskLogger {
  private readonly log = logger.child({ library: "TaskSystem" });

  /**
   * Must stay above the fields that call it, because class fields are initialized from top to
   * bottom while the object is constructed.
   */
  private readonly line = (level: Level, message: string) => (context: Context) =>
    this.log[level](message, context);

  logTaskInitialization = this.line("info", "Task system initialization");
  logTaskAction = this.line("info", "Task action triggered");
  logTaskCompleted = this.line("info", "Task completed");
  logTaskFailed = this.line("error", "Task failed");
  logUserInteraction = this.line("info", "User interaction");
  logUserError = this.line("error", "User operation error");
  logPerformance = this.line("info", "Performance metrics");
  logSlowOperation = this.line("warn", "Slow operation detected");
  logStateChange = this.line("info", "State change");
  logCacheHit = this.line("debug", "Cache status");
  logApiError = (context: Context) => this.logError("API error", context);
  logNetworkError = (context: Context) => this.logError("Network error", context);

  logApiCall(context: Context) {
    // Anything but the boolean true is logged as an error, including a context without a success
    // field.
    if (context["success"] === true) this.log.info("API call successful", context);
    else this.log.error("API call failed", context);
  }

  logError(message: string, context?: Context) {
    // The sanitized error comes after the spread so that it replaces the original. Without a
    // context, undefined is passed on and no error field is made up.
    this.log.error(message, context && { ...context, error: this.sanitizeError(context["error"]) });
  }

  logWarning = (message: string, context?: Context) => this.log.warn(message, context);
  logInfo = (message: string, context?: Context) => this.log.info(message, context);
  logDebug = (message: string, context?: Context) => this.log.debug(message, context);

  /** Shortens an error to a small record, and removes secrets from any other value. */
  sanitizeError(error: unknown): unknown {
    if (error instanceof Error) {
      const { name, message, stack } = error;
      // Keeps the first five lines of the stack, so a stack of twenty lines loses fifteen. Where
      // the platform gives no stack, the field is undefined.
      return { name, message, stack: stack?.split("\n").slice(0, 5).join("\n") };
    }
    // null needs its own test because typeof null is "object", and Object.entries would throw on
    // it.
    if (typeof error !== "object" || error === null || Array.isArray(error)) return error;
    // An empty or missing secret keeps its value, so the log still shows that there was none. For
    // example, { token: "abc", id: 7 } becomes { token: "[REDACTED]", id: 7 }.
    const hide = ([field, value]: [string, unknown]) =>
      secretFields.includes(field) && value ? [field, "[REDACTED]"] : [field, value];
    return Object.fromEntries(Object.entries(error).map(hide));
  }

  /** A logger that adds one operation's context to every line. */
  createChild(context: Context) {
    // The returned functions hold this child logger in their closure, so they work without the
    // object they came from.
    const log = this.log.child(context);
    return {
      logTaskAction: (more: Context) => log.info("Task action", more),
      logTaskCompleted: (more: Context) => log.info("Task completed", more),
      logTaskFailed: (more: Context) => log.error("Task failed", more),
      logError: (message: string, more?: Context) => log.error(message, more),
      logWarning: (message: string, more?: Context) => log.warn(message, more),
      logInfo: (message: string, more?: Context) => log.info(message, more),
      logDebug: (message: string, more?: Context) => log.debug(message, more),
    };
  }
}

export const taskLogger = new TaskLogger();
