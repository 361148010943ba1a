import { z } from 'zod';
import { clamp } from '../shared/clamp.ts';

/** Checks of arguments that several channels share. */

export const Text = z.string();
/** Checked by the subsystem that owns the value. */
export const Anything = z.unknown();
/** The most characters that the clipboard and the keyboard take at once. */
export const PASTE_MAX = 1_000_000;
export const textUpTo = (characters: number) => z.string().max(characters);

export const clamped = (least: number, most: number) => z.number().transform((value) => clamp(value, least, most));

/** Absent, or as the schema says. Some schemas would make a value of nothing, so they come last. */
export const optional = <Schema extends z.ZodType>(schema: Schema) =>
  z.union([z.undefined(), z.null(), schema]).transform((value) => value ?? undefined);

/** The value where it is sound, else as if it were absent. */
export const orNone = <Schema extends z.ZodType>(schema: Schema) =>
  z.unknown().transform((value) => {
    const { success, data } = schema.safeParse(value);
    return success ? data : undefined;
  });

/** true for true alone. */
export const OnlyTrue = z.unknown().transform((value) => value === true);
/** false for false alone. */
export const AllButFalse = z.unknown().transform((value) => value !== false);

/** The sound entries of a list, of which only the first so many are looked at; anything but a list is empty. */
export const entriesOf = <Schema extends z.ZodType>(schema: Schema, most = Number.POSITIVE_INFINITY) =>
  z.unknown().transform((value): z.output<Schema>[] =>
    (Array.isArray(value) ? value.slice(0, most) : []).flatMap((entry) => {
      const { success, data } = schema.safeParse(entry);
      return success ? [data] : [];
    }),
  );
