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
