import { z } from 'zod';

/** The field rules that the records of a project have in common. */

export const IdField = z.string().min(1);
/** An id that also names a file or a folder. */
export const SafeIdSchema = z.string().regex(/^[A-Za-z0-9_-]{1,100}$/);
export const ColorField = z.string().regex(/^#[0-9a-f]{6}$/i);
export const Seconds = z.number().min(0);
export const Length = z.number().gt(0);
export const Share = z.number().min(0).max(1);

/**
 * An optional field that a bad value merely loses. Zod's own way leaves the key behind, holding undefined,
 * and then records that are equal no longer compare as equal.
 */
export function droppingBad<Schema extends z.ZodType>(field: string, rule: z.ZodType, schema: Schema) {
  return z.preprocess((value) => {
    if (typeof value !== 'object' || value === null || !(field in value)) return value;
    const { [field]: given, ...rest } = value as Record<string, unknown>;
    return rule.safeParse(given).success ? value : rest;
  }, schema);
}
