import { z } from 'zod';
import { readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { inUserData } from '../core/user-data.ts';

const ClipsTodaySchema = z.object({
  version: z.literal(1),
  /** The local date: 2026-12-21. */
  day: z.string().regex(/^\d{4}-\d\d-\d\d$/),
  count: z.int().min(0),
});
type ClipsToday = z.infer<typeof ClipsTodaySchema>;

const file = () => inUserData('clips-today.json');
let document: ClipsToday | null = null;
let loading: Promise<void> | undefined;

/** Reads how many clips the day has seen already, once. */
export function loadClipsToday(): Promise<void> {
  loading ??= readJsonFile(file()).then((stored) => {
    document = ClipsTodaySchema.safeParse(stored).data ?? null;
  });
  return loading;
}

export const clipsToday = () => (document?.day === today() ? document.count : 0);

export async function addClipToday() {
  await loadClipsToday().catch(() => {});
  document = { version: 1, day: today(), count: clipsToday() + 1 };
  // The count is decoration: the next clip writes it again.
  writeJsonFile(file(), document).catch(() => {});
}

function today(): string {
  const now = new Date();
  const two = (part: number) => String(part).padStart(2, '0');
  return `${now.getFullYear()}-${two(now.getMonth() + 1)}-${two(now.getDate())}`;
}
