import { z } from 'zod';

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A stored record whose fields are each taken if they are valid by themselves, else from the defaults. */
export function repairFields<Shape extends z.ZodRawShape>(
  schema: z.ZodObject<Shape>,
  stored: unknown,
  defaults: z.infer<z.ZodObject<Shape>>,
): z.infer<z.ZodObject<Shape>> {
  const given = isRecord(stored) ? stored : {};
  const fields = Object.entries(defaults).map(([key, fallback]) => {
    const rule = schema.shape[key];
    const field = rule && z.safeParse(rule, given[key]);
    return [key, field?.success ? field.data : fallback];
  });
  return Object.fromEntries(fields);
}

/** What a stored value stands for. */
export interface Understood<Value> {
  readonly value: Value;
  /** Nothing of it was dropped. */
  readonly isWhole: boolean;
}

/** The entries of a list from outside that we understand; others are left out. */
export const fittingEntries = <Schema extends z.ZodType>(
  entries: readonly unknown[],
  schema: Schema,
): z.output<Schema>[] =>
  entries.flatMap((entry) => {
    const { success, data } = schema.safeParse(entry);
    return success ? [data] : [];
  });

/** The records of a stored list, without those that cannot be read. */
export function recordsIn<Schema extends z.ZodType>(
  stored: unknown,
  key: string,
  schema: Schema,
): Understood<z.output<Schema>[]> {
  const list = isRecord(stored) ? stored[key] : undefined;
  if (!Array.isArray(list)) return { value: [], isWhole: false };
  const value = fittingEntries(list, schema);
  return { value, isWhole: value.length === list.length };
}
