/* A phone's `Intl` has these three classes and no others. Here they speak American English, in UTC. */
import { engine } from "./host";

class Collator {
  compare = (a: string, b: string) => a.localeCompare(b);
}

class NumberFormat {
  constructor(
    _locale?: string,
    private readonly options: Intl.NumberFormatOptions = {},
  ) {}

  format(value: number) {
    const { style, maximumFractionDigits = 2 } = this.options;
    const digits = Math.abs(Number(value)).toFixed(maximumFractionDigits);
    return `${value < 0 ? "-" : ""}${style === "currency" ? "$" : ""}${digits}`;
  }
}

const fields = ["year", "month", "day", "hour", "minute", "second"];

class DateTimeFormat {
  resolvedOptions() {
    return { locale: "en-US", timeZone: "UTC" };
  }

  format(date: Date | number = Date.now()) {
    return new Date(date).toLocaleString();
  }

  formatToParts(date: Date | number = Date.now()) {
    const values = new Date(date).toISOString().split(/\D/);
    return fields.map((type, index) => ({ type, value: values[index] }));
  }
}

/** Intl's classes may be called without `new`. */
const callable = (Class: new (...args: any[]) => object) =>
  function (...args: unknown[]) {
    return new Class(...args);
  };

engine.Intl = {
  getCanonicalLocales: (locales: string | string[]) => [locales].flat(),
  Collator: callable(Collator),
  NumberFormat: callable(NumberFormat),
  DateTimeFormat: callable(DateTimeFormat),
};
