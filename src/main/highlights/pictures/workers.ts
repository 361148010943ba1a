/** So many pictures are made at once. */
const WORKERS = 4;

/** Works through a list from its beginning, on several entries at a time. Fails with the first that fails. */
export async function inOrder<Entry>(entries: readonly Entry[], work: (entry: Entry) => Promise<void>) {
  const rest = entries.values();
  await Promise.all(
    Array.from({ length: WORKERS }, async () => {
      for (const entry of rest) await work(entry);
    }),
  );
}
