import { createHash } from 'node:crypto';
import { stat } from 'node:fs/promises';
import { z } from 'zod';
import type { HeardCaptions } from '../../../shared/captions/captions-answer.ts';
import type { Project } from '../../../shared/project/document.ts';
import { SPOKEN_LANGUAGES, type SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import { transcriptionLeadIn, whisperAudioArgs } from '../../../shared/render/transcription-args.ts';
import { TRANSCRIPTION_MODELS, type TranscriptionModel } from '../../../shared/settings/choices.ts';
import { readJsonFile, writeJsonFile } from '../../core/json-file.ts';
import { keepNewest } from '../../core/keep-newest.ts';
import { inUserData } from '../../core/user-data.ts';

/** What was heard is kept, so that nothing is heard twice. */
const PreparedSchema = z.object({
  version: z.literal(1),
  key: z.string(),
  model: z.enum(TRANSCRIPTION_MODELS),
  language: z.enum(SPOKEN_LANGUAGES).nullable().catch(null),
  words: z.array(
    z
      .object({ text: z.string(), start: z.number().min(0), end: z.number().min(0) })
      .refine(({ start, end }) => end >= start),
  ),
});

const MOST_FILES = 32;

const folder = () => inUserData('prepared-captions');
const fileOf = (key: string) =>
  inUserData('prepared-captions', `${createHash('sha256').update(key).digest('hex')}.json`);

/** The same text for the same sound, heard in the same way. A replaced file is another sound. */
export async function captionsKey(
  project: Project,
  model: TranscriptionModel,
  language: SpokenLanguage,
): Promise<string> {
  const args = whisperAudioArgs(project, 'transcript.wav') ?? null;
  const paths = new Set(args?.filter((_, place) => args[place - 1] === '-i'));
  const files = [...paths].map(async (path) => {
    const { size, mtimeMs } = await stat(path);
    return { path, size, mtimeMs };
  });
  // The words' times begin after the lead-in, which is in the arguments as a part of the whole.
  const leadIn = transcriptionLeadIn(project);
  return JSON.stringify({ version: 5, model, language, args, leadIn, files: await Promise.all(files) });
}

export async function preparedCaptions(key: string): Promise<HeardCaptions | null> {
  const { data } = PreparedSchema.safeParse(await readJsonFile(fileOf(key)));
  return data?.key === key ? { ok: true, words: data.words, model: data.model, language: data.language } : null;
}

export async function keepCaptions(key: string, { model, language, words }: HeardCaptions) {
  await writeJsonFile(fileOf(key), { version: 1, key, model, language, words });
  await keepNewest(folder(), (name) => /^[0-9a-f]{64}\.json$/.test(name), MOST_FILES);
}
