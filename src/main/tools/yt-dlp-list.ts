import { z } from 'zod';
import { isSignedBy } from '../core/signed-by.ts';

export const YtDlpVersion = z.string().regex(/^\d{4}\.\d{2}\.\d{2}(\.\d+)?$/);

const YtDlpFileSchema = z.object({
  file: z.string().regex(/^\w[\w.-]*$/),
  bytes: z.int().positive(),
  sha256: z.string().regex(/^[0-9a-f]{64}$/),
});
export type YtDlpFile = z.infer<typeof YtDlpFileSchema>;

const ListSchema = z.object({
  version: z.literal(1),
  publishedAt: z.string(),
  /** By system and processor: "linux-x64". */
  ytdlp: z.object({ version: YtDlpVersion, files: z.record(z.string(), YtDlpFileSchema) }),
});
export type YtDlpRelease = z.infer<typeof ListSchema>['ytdlp'];

const SignedSchema = z.object({ signed: z.string(), signature: z.string() });

/** The newest yt-dlp that the list names; null unless `publicKey`, an Ed25519 key, vouches for every character of it. */
export function readSignedList(text: string, publicKey: string): YtDlpRelease | null {
  try {
    const { signed, signature } = SignedSchema.parse(JSON.parse(text));
    if (!isSignedBy(publicKey, Buffer.from(signed), Buffer.from(signature, 'base64'))) return null;
    return ListSchema.parse(JSON.parse(signed)).ytdlp;
  } catch {
    return null;
  }
}
