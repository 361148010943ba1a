import type { z } from 'zod';
import { keepDamaged, readJsonFile } from '../src/main/core/json-file.ts';

/** What a document holds; undefined when there is none. One that doesn't fit is kept aside, and counts as none. */
export async function readStored<Schema extends z.ZodType>(
  file: string,
  schema: Schema,
): Promise<z.output<Schema> | undefined> {
  const raw = await readJsonFile(file);
  if (raw === undefined) return undefined;
  const { success, data } = schema.safeParse(raw);
  if (!success) await keepDamaged(file);
  return data;
}
