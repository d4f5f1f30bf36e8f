import { z } from "zod";

/*
 * Fields for the schemas that `unwrapData` checks replies against. They reject what would make the
 * app show a wrong amount or pay a wrong address, and are otherwise lenient.
 */

/** An amount or a price: a finite number, or a decimal as text. */
export const decimal = z.union([z.number(), z.string().regex(/^-?\d+(\.\d+)?(e[+-]?\d+)?$/i)]);

/** A whole number of a token's smallest unit, as a number or as text. */
export const baseUnits = z.union([z.int().nonnegative(), z.string().regex(/^\d+$/)]);

export const evmAddress = z.string().regex(/^0x[0-9a-fA-F]{40}$/);
export const solanaAddress = z.string().regex(/^[1-9A-HJ-NP-Za-km-z]{32,44}$/);
export const address = z.union([evmAddress, solanaAddress]);

/** Not an enum: a status that the backend adds later must not break installed apps. */
export const status = z.string().min(1);

/** A field that may have no value: it is absent then, null or an empty text. */
export const orNone = <Field extends z.ZodType>(field: Field) => field.or(z.literal("")).nullish();

/** The rows that fit the schema: a slip in one hides no other. The backend may send an empty list as null. */
export const soundRows = <Row>(rows: Row[] | null | undefined, row: z.ZodType): Row[] =>
  (rows ?? []).filter((sent) => row.safeParse(sent).success);

/** A list for `soundRows`. One of nothing but broken rows is refused, because it must not pass for an empty one. */
export const rowsOf = (row: z.ZodType) =>
  z
    .array(z.unknown())
    .refine((rows) => rows.length === 0 || soundRows(rows, row).length > 0)
    .nullish();
