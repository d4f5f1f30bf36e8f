/** What the app reads and changes of a crash report before it is sent. */
export interface CrashEvent {
  request?: { url?: string; headers?: Record<string, string> };
  contexts?: Record<string, Record<string, unknown> | undefined>;
  extra?: Record<string, unknown>;
}

export interface CrashReportSettings {
  dsn: string;
  release: string;
  environment: string;
  /** Gives what is sent in place of the event, or null to send nothing. */
  filter: (event: CrashEvent) => CrashEvent | null;
  /** Takes the secrets out of whatever goes along with a report. */
  scrub: <T>(value: T) => T;
}
