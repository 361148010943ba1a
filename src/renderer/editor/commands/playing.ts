import { clamp } from '../../../shared/clamp.ts';
import { editPoints } from '../../../shared/edits/snapping.ts';
import { clipAt, projectLength } from '../../../shared/project/queries.ts';
import type { Editor } from '../controller/editor.ts';

const USUAL_FPS = 30;
const FASTEST = 4;
/** A cut this near to the playhead, in seconds, is where it stands already. */
const AT_PLAYHEAD = 0.001;

const faster = (speed: number) => Math.min(FASTEST, speed * 2);

/** Starts and stops; at the end it starts again from the beginning. */
export function playPause({ now, set }: Editor) {
  const { project, time, playing } = now();
  const isAtEnd = project !== null && time >= projectLength(project);
  set({ playing: !playing, rate: 1, reverse: 0, ...(!playing && isAtEnd && { time: 0 }) });
}

export function playForward({ now, set }: Editor) {
  const { playing, rate, reverse } = now();
  set({ playing: true, rate: playing && reverse === 0 ? faster(rate) : 1, reverse: 0 });
}

export function playBackward({ now, set }: Editor) {
  const { reverse } = now();
  set({ playing: false, rate: 1, reverse: reverse === 0 ? 1 : faster(reverse) });
}

export const stepFrames = (frames: number) => (editor: Editor) => {
  const { project, time } = editor.now();
  if (!project) return;
  const clip = clipAt(project, time);
  const fps = project.media.find(({ id }) => id === clip?.mediaId)?.fps ?? USUAL_FPS;
  editor.seek(clamp(time + frames / fps, 0, projectLength(project)));
};

export function toPreviousCut(editor: Editor) {
  const { project, time } = editor.now();
  if (project) editor.seek(editPoints(project).findLast((point) => point < time - AT_PLAYHEAD) ?? time);
}

export function toNextCut(editor: Editor) {
  const { project, time } = editor.now();
  if (project) editor.seek(editPoints(project).find((point) => point > time + AT_PLAYHEAD) ?? time);
}

export const toStart = (editor: Editor) => editor.seek(0);

export function toEnd(editor: Editor) {
  const { project } = editor.now();
  if (project) editor.seek(projectLength(project));
}
