import { randomUUID } from 'node:crypto';
import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { currentSettings } from '../../core/settings.ts';
import { type StallTimer, stallTimer } from '../../tools/stall-timer.ts';
import { type RecordedStream, type Recording, startRecording } from '../buffer/recording.ts';
import { createRendition, type Rendition } from '../renditions/rendition.ts';
import { createStreamClock } from '../renditions/stream-clock.ts';
import type { StreamSources } from './streamlink.ts';

/** A page that crashed or was reloaded would leave its streams recording for ever. */
const FORGOTTEN_MS = 120_000;
/** So many segments make a picture. */
const FIRST_SEGMENTS = 3;

type Channel = Pick<Streamer, 'platform' | 'channel' | 'name'>;

export interface OpenStream {
  readonly id: string;
  readonly streamer: Channel;
  readonly openedAt: number;
  /** The tallest first. */
  readonly renditions: readonly Rendition[];
  /** Counts what the page was given to play: each quality and each new address is the next one. */
  generation: number;
  /** What the user picked for this stream: "auto", or a quality. */
  picked: string | null;
  maxHeight: number | undefined;
  readonly recording: Recording | null;
  /** Somebody still wants the stream. */
  touch(): void;
  /** The page got a segment. */
  served(): void;
  /** Takes the addresses that the site has given anew. */
  moveTo(sources: StreamSources): void;
  /** Starts or ends the recording as the settings say. */
  followSettings(): void;
  close(): Promise<void>;
}

const streams = new Map<string, OpenStream>();

export const openStreams = (): readonly OpenStream[] => [...streams.values()];

/** A stream by its id; whoever asks wants it to stay open. */
export function findStream(id: string): OpenStream | undefined {
  const stream = streams.get(id);
  stream?.touch();
  return stream;
}

/** Whom a running recording records. */
export function recordingStreamer(id: string): Channel | null {
  const stream = streams.get(id);
  return stream?.recording ? stream.streamer : null;
}

/** "twitch/luna" for each that is open. */
export const channelsOf = (ids: readonly string[]): string[] =>
  ids.flatMap((id) => {
    const streamer = streams.get(id)?.streamer;
    return streamer ? `${streamer.platform}/${streamer.channel}` : [];
  });

export const streamOf = ({ platform, channel }: Channel) =>
  openStreams().find(({ streamer }) => streamer.platform === platform && streamer.channel === channel);

/** `findAnew` answers where the stream plays by then, if it still does. */
export function addStream(
  { platform, channel, name }: Channel,
  sources: StreamSources,
  findAnew: () => Promise<StreamSources | null>,
): OpenStream {
  const clock = createStreamClock();
  const id = randomUUID();
  let renditions: readonly Rendition[] = [];
  let recording: Recording | null = null;
  let servedSegments = 0;
  let show = () => {};
  const shown = new Promise<void>((resolve) => {
    show = resolve;
  });
  const idle: StallTimer = stallTimer(FORGOTTEN_MS, () => void stream.close());

  const recorded: RecordedStream = {
    id,
    streamer: { platform, channel, name },
    shown,
    renew: async () => {
      const next = await findAnew();
      if (next) stream.moveTo(next);
    },
    get renditions() {
      return renditions;
    },
  };
  const stream: OpenStream = {
    id,
    streamer: recorded.streamer,
    openedAt: performance.now(),
    generation: 1,
    picked: null,
    maxHeight: undefined,
    get renditions() {
      return renditions;
    },
    get recording() {
      return recording;
    },
    touch: idle.moved,
    served() {
      servedSegments += 1;
      if (servedSegments === FIRST_SEGMENTS) show();
    },
    moveTo(next) {
      renditions = [...next].map(([quality, source]) => {
        const known = renditions.find((rendition) => rendition.quality === quality);
        known?.moveTo(source);
        return known ?? createRendition(quality, source, clock);
      });
    },
    followSettings() {
      if (currentSettings().rollingBuffer) recording ??= startRecording(recorded);
      else {
        void recording?.stop();
        recording = null;
      }
    },
    async close() {
      idle.stop();
      streams.delete(id);
      await recording?.stop();
    },
  };
  stream.moveTo(sources);
  stream.followSettings();
  streams.set(id, stream);
  return stream;
}
