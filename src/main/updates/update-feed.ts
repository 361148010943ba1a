import { z } from 'zod';

const Version = z.string().regex(/^\d+\.\d+\.\d+$/);
const base64Bytes = (count: number) =>
  z
    .base64()
    .transform((text) => Buffer.from(text, 'base64'))
    .refine((bytes) => bytes.length === count);

const FeedFileSchema = z.object({
  /** Its name beside the feed. */
  url: z.string().regex(/^[\w.-]+$/),
  size: z.coerce.number().int().positive(),
  sha512: base64Bytes(64),
  /** The maker's, over the digest's bytes. */
  signature: base64Bytes(64),
});
export type FeedFile = z.infer<typeof FeedFileSchema>;

const ReleaseSchema = z.object({
  version: Version,
  requiredVersion: Version.optional().catch(undefined),
  files: z.array(FeedFileSchema).catch([]),
});
export type Release = z.infer<typeof ReleaseSchema>;

const FEED_LIMIT = 10_000;

/** The newest version for Linux; fails when the feed can't be reached or says something else. */
export async function readFeed(folder: string): Promise<Release> {
  const answer = await fetch(`${folder}/latest-linux.yml`, {
    headers: { 'cache-control': 'no-cache' },
    signal: AbortSignal.timeout(FEED_LIMIT),
  });
  if (answer.ok) return parseFeed(await answer.text());
  await answer.body?.cancel();
  throw new Error(`The update feed answered ${answer.status}`);
}

/** The few lines of YAML that a feed is made of: texts, and a list of files with texts of their own. */
function parseFeed(text: string): Release {
  const release: Record<string, unknown> = {};
  const files: Record<string, string>[] = [];
  for (const [, indent, dash, key = '', quoted = ''] of text.matchAll(/^( *)(- +)?(\w+): *(.*?)\s*$/gm)) {
    const value = quoted.replace(/^(['"])(.*)\1$/, '$2');
    if (dash) files.push({ [key]: value });
    else if (indent) Object.assign(files.at(-1) ?? {}, { [key]: value });
    else release[key] = value;
  }
  return ReleaseSchema.parse({ ...release, files });
}
