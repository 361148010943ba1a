import type { PreviewCheck, PreviewCopyAnswer } from '../../../../bridge/channels/render.ts';
import type { Media } from '../../../../shared/project/media.ts';
import { type FailureReason, failureReason } from '../../../../shared/words/failure.ts';
import { mediaFileSrc, mediaFound } from '../../../frame/media-address.ts';
import type { EditorStore } from '../editor-store.ts';
import { checkPlayback, needsPreviewCopy, type PlayedMedia } from './check-playback.ts';
import { forgetProgress, listenForProgress } from './copy-progress.ts';

export interface CopyFacts {
  /** What becomes of files that the preview can't play as they are, by their ids. */
  previewCopies: Readonly<Record<string, CopyState>>;
}

export const COPIES: CopyFacts = { previewCopies: {} };

/** What becomes of a file that the preview can't play as it is. */
export type CopyState = { state: 'making' } | { state: 'failed'; reason: FailureReason };

/** Where the files lay that have got a copy since the page was loaded: its sound counts as good. */
const copied = new Map<string, string>();

export interface PreviewCopies {
  /** Makes a copy that has failed once more. */
  retryCopy(mediaId: string): void;
}

/** Tries every file of the project once, one after the other, and has copies made of those that don't play. */
export function previewCopies({ now, set, subscribe }: Pick<EditorStore, 'now' | 'set' | 'subscribe'>) {
  /** The address under which each file was last tried. */
  const tried = new Map<string, string>();
  /** What led to the last request for each. */
  const checks = new Map<string, PreviewCheck>();
  let isOpen = false;
  let last: Promise<unknown> = Promise.resolve();

  const mediaNow = (): readonly Media[] => now().base?.present.media ?? [];
  const fileOf = (mediaId: string) => mediaNow().find(({ id }) => id === mediaId);

  function setState(mediaId: string, state: CopyState | undefined) {
    const { [mediaId]: _, ...others } = now().previewCopies;
    set({ previewCopies: state ? { ...others, [mediaId]: state } : others });
  }

  function tryFiles() {
    const media = mediaNow();
    for (const id of tried.keys()) if (!media.some((item) => item.id === id)) tried.delete(id);
    for (const { id, kind, path, duration } of media) {
      const src = mediaFileSrc(id);
      if (kind === 'image' || tried.get(id) === src) continue;
      tried.set(id, src);
      last = last.then(() => tryFile(id, { kind, path, duration, isCopy: copied.get(id) === path }, src));
    }
  }

  async function tryFile(id: string, played: PlayedMedia, src: string) {
    const isCurrent = () => isOpen && tried.get(id) === src;
    if (!isCurrent()) return;
    const check = await checkPlayback(src, played);
    const media = fileOf(id);
    if (!isCurrent() || !check || !media) return;
    const found = copied.get(id) === media.path ? { ...check, sound: true } : check;
    // Others are tried meanwhile.
    if (needsPreviewCopy(found, media)) void request(media, found, false);
    // A file that failed may have been found again elsewhere, whole.
    else if (now().previewCopies[id]) setState(id, undefined);
  }

  async function request({ id, path }: Media, check: PreviewCheck, again: boolean) {
    checks.set(id, check);
    forgetProgress(id);
    setState(id, { state: 'making' });
    const answer = await strovia.makePreviewCopy(id, check, again).catch((error): PreviewCopyAnswer => {
      console.warn('[preview-copy] failed:', error);
      return { status: 'failed', reason: failureReason(error) };
    });
    if (answer.status === 'ready') {
      copied.set(id, path);
      checks.delete(id);
      mediaFound([id]);
    }
    if (!isOpen) return;
    if (answer.status === 'cancelled') tried.delete(id);
    setState(id, answer.status === 'failed' ? { state: 'failed', reason: answer.reason } : undefined);
    tryFiles();
  }

  return {
    retryCopy: (mediaId: string) => {
      const [media, check] = [fileOf(mediaId), checks.get(mediaId)];
      if (media && check) void request(media, check, true);
    },
    /** Answers how to end it. */
    followCopies: () => {
      isOpen = true;
      listenForProgress();
      let media: readonly Media[] = [];
      const unsubscribe = subscribe(() => {
        const next = mediaNow();
        if (next === media) return;
        media = next;
        tryFiles();
      });
      return () => {
        isOpen = false;
        unsubscribe();
      };
    },
  };
}
