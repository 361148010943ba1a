import type { z } from 'zod';

/** The entries of a site's list that we understand; others are left out. */
export const fittingEntries = <Schema extends z.ZodType>(
  entries: readonly unknown[],
  schema: Schema,
): z.output<Schema>[] =>
  entries.flatMap((entry) => {
    const { success, data } = schema.safeParse(entry);
    return success ? [data] : [];
  });
