import type { Person } from "../people";

/** A field in which one of the world's people is chosen by email address. */
export const PERSON = Symbol("person");

/** A string is a text input with that default. A list, or a function that returns one, is a select. */
export type Field = typeof PERSON | string | readonly string[] | (() => readonly string[]);

type Values<Fields> = { [Name in keyof Fields]: Fields[Name] extends symbol ? Person : string };

export interface Action {
  label: string;
  fields: Record<string, Field>;
  run(values: any): unknown;
}

/** A service's section on the /control page. */
export interface Controls {
  title: string;
  /** Lines that describe the current state. */
  status?(): string[] | Promise<string[]>;
  actions?: Action[];
}

/** A form on the /control page. A string that `run` returns is shown as the result. */
export const action = <Fields extends Record<string, Field>>(
  label: string,
  fields: Fields,
  run: (values: Values<Fields>) => unknown,
): Action => ({ label, fields, run });
