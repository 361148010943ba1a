import { dividedOffcuts } from '../offcuts/offcut-edits.ts';
import type { Caption } from '../project/caption.ts';
import { ADDED_LANES, type Item, type Project } from '../project/document.ts';
import { keptList } from '../project/kept.ts';
import { type Graphic, visualRows } from '../project/layer-rows.ts';
import { isVideoLayer, type Overlay } from '../project/overlay.ts';
import { items } from '../project/queries.ts';
import type { AudioItem } from '../project/sound.ts';
import { clipEnd, EPS, MIN_CLIP, type Span, sourceAt } from '../project/time.ts';
import { joinWords, splitWords } from '../text-words.ts';

/**
 * Cuts items in two. Without an id it cuts the footage: main-track clips, the texts that follow them and
 * facecam blocks. First halves keep their ids.
 */
export function splitAt(project: Project, time: number, newId: () => string, id?: string): Project {
  const isNamed = (item: Item) => item.id === id && canCutAt(item, time);
  const isCut = (item: Item) => (id === undefined ? canCutAt(item, time) : isNamed(item));
  const cut = <T extends Item>(item: T) => halves(item, time, newId);
  const rows = visualRows(project);
  /** Both halves stay on the layer that shows the whole. */
  const cutGraphic = <T extends Graphic>(item: T) => cut({ ...item, row: rows.get(item.id) ?? 0 });

  const secondClips = new Map<string, string>();
  let { offcuts } = project;
  const video = splitList(project.video, isCut, (clip) => {
    const [first, second] = cut(clip);
    secondClips.set(clip.id, second.id);
    offcuts = dividedOffcuts(offcuts, first, second.id);
    // The transition leads out of the clip, so it goes with the part that is last now.
    const { transition: _, ...before } = first;
    return [before, { ...second, in: sourceAt(clip, time) }];
  });
  const texts = project.texts.flatMap((text) => {
    const secondClip = text.followClipId === null ? undefined : secondClips.get(text.followClipId);
    if (secondClip === undefined) {
      return isNamed(text) ? cutGraphic(text).map((half) => ({ ...half, followClipId: null })) : [text];
    }
    const [first, second] = cutGraphic(text);
    return [first, { ...second, followClipId: secondClip }];
  });
  return {
    ...project,
    video,
    texts: keptList(project.texts, texts),
    overlays: splitList(project.overlays, isNamed, (overlay) => splitOverlay(cutGraphic(overlay))),
    shapes: splitList(project.shapes, isNamed, cutGraphic),
    captions: splitList(project.captions, isNamed, (caption) => splitCaption(cut(caption))),
    music: splitList(project.music, isNamed, (sound) => splitSound(cut(sound))),
    sfx: splitList(project.sfx, isNamed, (sound) => splitSound(cut(sound))),
    facecams: splitList(project.facecams, isCut, cut),
    offcuts,
  };
}

/** Cuts everything under the time. */
export function splitAllAt(project: Project, time: number, newId: () => string): Project {
  const others = ADDED_LANES.flatMap((lane) => items(project, lane)).filter((item) => canCutAt(item, time));
  return others.reduce((next, { id }) => splitAt(next, time, newId, id), splitAt(project, time, newId));
}

/** Whether a cut at the time leaves two parts that are long enough. */
export function canCutAt(item: Span, time: number): boolean {
  return time - item.start > MIN_CLIP + EPS && clipEnd(item) - time > MIN_CLIP + EPS;
}

function splitList<T extends Item>(list: T[], isCut: (item: T) => boolean, cut: (item: T) => T[]): T[] {
  return keptList(
    list,
    list.flatMap((item) => (isCut(item) ? cut(item) : [item])),
  );
}

function halves<T extends Item>(item: T, time: number, newId: () => string): [T, T] {
  const duration = time - item.start;
  return [
    { ...item, duration },
    { ...item, id: newId(), start: time, duration: item.duration - duration },
  ];
}

function splitOverlay([first, second]: [Overlay, Overlay]): Overlay[] {
  return [first, isVideoLayer(second) ? { ...second, in: second.in + first.duration } : second];
}

function splitSound([first, second]: [AudioItem, AudioItem]): AudioItem[] {
  return [
    { ...first, fadeOut: 0 },
    { ...second, fadeIn: 0, in: second.in + first.duration },
  ];
}

/** Each half gets its share of the words, and at least one. */
function splitCaption([first, second]: [Caption, Caption]): Caption[] {
  const words = splitWords(first.text);
  if (words.length < 2) return [first, second];
  const share = first.duration / (first.duration + second.duration);
  const count = Math.max(1, Math.min(words.length - 1, Math.round(words.length * share)));
  return [
    { ...first, text: joinWords(words.slice(0, count)) },
    { ...second, text: joinWords(words.slice(count)) },
  ];
}
