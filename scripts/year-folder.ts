import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { AccountsDocument } from '../src/shared/accounts/accounts-document.ts';
import { CLIPS_VERSION, ClipRecordSchema } from '../src/shared/clips/clips-document.ts';
import type { Project } from '../src/shared/project/document.ts';
import { WAVEFORM_MAX_PEAKS } from '../src/shared/project/media.ts';
import {
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleProject,
  sampleShape,
  sampleText,
} from '../src/shared/project/samples.ts';
import { newQueueJob, type QueueJob } from '../src/shared/queue/queue-document.ts';
import { sampleItem, sampleTemplate } from '../src/shared/templates/samples.ts';

/** What a user-data folder holds after a year of daily use. */

const RENDERS = 100;
const CLIPS = 500;
const TEMPLATES = 150;
const STREAMERS = 300;
const KNOWN_FACES = 100;
const SOCIALS = 20;
const DAY = 24 * 3_600_000;

const many = <Item>(count: number, make: (index: number) => Item) => Array.from({ length: count }, (_, at) => make(at));
const uuid = (kind: number, at: number) =>
  `${String(kind).padStart(8, '0')}-0000-4000-8000-${String(at).padStart(12, '0')}`;

/** A minute of a stream as it is usually cut: some pieces, a title, and captions all the way. */
function usualEdit(id: string, video: string, streamerId: string): Project {
  return sampleProject({
    id,
    name: `Clip ${id.slice(-3)}`,
    streamerId,
    media: [sampleMedia({ path: video, duration: 60, fps: 60, waveform: many(WAVEFORM_MAX_PEAKS, Math.random) })],
    video: many(12, (at) => sampleClip({ id: `clip${at}`, start: at * 5, in: at * 5, duration: 5 })),
    captions: many(90, (at) => ({ id: `caption${at}`, start: at / 1.5, duration: 0.6, text: 'what he said then' })),
    captionWords: many(360, (at) => ({ text: 'said', start: at / 6, end: at / 6 + 0.16 })),
    facecams: [sampleFacecam({ duration: 60 })],
    texts: many(3, (at) => sampleText({ id: `text${at}`, row: at })),
    shapes: [sampleShape()],
  });
}

function finishedRender(at: number, video: string, folder: string, streamerId: string): QueueJob {
  const id = uuid(1, at);
  const [startedAt, finishedAt] = [Date.now() - at * DAY, Date.now() - at * DAY + 30_000];
  const job = newQueueJob(id, usualEdit(id, video, streamerId), [{ groupId: null, folder, name: null }], {}, startedAt);
  return {
    ...job,
    status: 'done',
    progress: 1,
    encoder: 'libx264',
    startedAt,
    finishedAt,
    outputs: [video],
    size: 1e7,
  };
}

/** `video` stands in for every video that the user ever had. */
export async function fillYearFolder(folder: string, video: string) {
  const write = async (name: string, value: unknown) => {
    await mkdir(join(folder, name, '..'), { recursive: true });
    await writeFile(join(folder, name), JSON.stringify(value, null, 2));
  };
  const streamers = many(STREAMERS, (at): AccountsDocument['streamers'][number] => {
    return { id: `s${at}`, platform: 'twitch', channel: `streamer${at}`, name: `Streamer ${at}`, favourite: false };
  });
  const streamerOf = (at: number) => `s${at % STREAMERS}`;
  const accounts: AccountsDocument = {
    version: 1,
    streamers,
    groups: many(SOCIALS, (at) => {
      return {
        id: `g${at}`,
        name: null,
        streamerIds: [],
        templateId: uuid(3, at),
        namePattern: '{clip}',
        fileNumber: 9,
      };
    }),
    socials: many(SOCIALS, (at) => ({ id: `a${at}`, platform: 'tiktok', handle: `account${at}`, groupId: `g${at}` })),
    watchGroups: [],
  };
  await write('accounts.json', accounts);
  await write('queue.json', {
    version: 1,
    paused: false,
    jobs: many(RENDERS, (at) => finishedRender(at, video, folder, streamerOf(at))),
  });

  const clips = many(CLIPS, (at) =>
    ClipRecordSchema.parse({
      id: uuid(2, at),
      captureId: uuid(2, at),
      path: video,
      streamerId: streamerOf(at),
      streamerName: `Streamer ${at}`,
      capturedAt: Date.now() - at * DAY,
      seconds: 60,
      projectId: uuid(2, at),
      edited: true,
      framed: true,
    }),
  );
  await write('clips.json', { version: CLIPS_VERSION, clips });
  for (const [at, { id }] of clips.entries()) {
    await write(`projects/${id}.json`, usualEdit(id, video, streamerOf(at)));
    await write(`clip-frames/${id}.jpg`, 'a picture');
  }

  const [texts, shapes] = [many(4, () => sampleItem(sampleText())), [sampleItem(sampleShape())]];
  await write('templates.json', {
    version: 1,
    templates: many(TEMPLATES, (at) => sampleTemplate({ id: uuid(3, at), name: `Look ${at}`, texts, shapes })),
  });

  const face = () => many(128, () => Math.random() - 0.5);
  const memory = { chosen: [], positions: [], faces: many(40, face), updatedAt: Date.now() };
  const known = streamers.slice(0, KNOWN_FACES).map(({ id }) => [id, memory]);
  await write('facecam/streamers.json', { version: 1, streamers: Object.fromEntries(known) });
}
