import type { PreparedQuality } from '../../../shared/live/open-stream.ts';
import { changeSettings } from '../../core/settings.ts';
import { qualityFor, streamAddress } from './open-stream.ts';
import { findStream } from './open-streams.ts';

interface Prepared {
  readonly streamId: string;
  readonly gen: number;
  /** "auto", or a quality. */
  readonly wanted: string;
  readonly remember: boolean;
}

/** What the page is about to change to, while the old quality plays on. */
let prepared: readonly Prepared[] = [];

export const qualitiesOf = (streamId: string): string[] =>
  findStream(streamId)?.renditions.map(({ quality }) => quality) ?? [];

export function prepareQuality(streamId: string, wanted: string, remember: boolean): PreparedQuality {
  const stream = findStream(streamId);
  if (!stream || (wanted !== 'auto' && !qualitiesOf(streamId).includes(wanted))) return { ok: false };
  stream.generation += 1;
  const gen = stream.generation;
  prepared = [...prepared.filter((other) => other.streamId !== streamId), { streamId, gen, wanted, remember }];
  const quality = wanted === 'auto' ? qualityFor(stream, wanted) : wanted;
  return { ok: true, gen, url: streamAddress(stream, quality) };
}

/** The page plays the new quality, or has stayed with the old one. */
export async function finishQuality(streamId: string, gen: number, kept: boolean) {
  const change = prepared.find((other) => other.streamId === streamId && other.gen === gen);
  prepared = prepared.filter((other) => other !== change);
  const stream = findStream(streamId);
  if (!stream || !change || !kept || !change.remember) return;
  stream.picked = change.wanted;
  await changeSettings({ viewQuality: change.wanted });
}
