import { projectLength } from '../../../../shared/project/queries.ts';
import type { EditorStore } from '../../controller/editor-store.ts';
import { everyStep } from '../../controller/playhead-clock.ts';
import type { MainPicture } from './main-picture.ts';

/** Moves the playhead for as long as the Editor plays forwards. Answers how to end that. */
export function followPlaying({ now, set, subscribe }: EditorStore, { advance }: Pick<MainPicture, 'advance'>) {
  let stop: (() => void) | undefined;

  function step(seconds: number) {
    const { project, rate } = now();
    if (!project) return;
    const time = advance(seconds * rate);
    const length = projectLength(project);
    set(time < length ? { time } : { time: length, playing: false, rate: 1 });
  }

  const follow = () => {
    const { playing } = now();
    if (playing === (stop !== undefined)) return;
    stop?.();
    stop = playing ? everyStep(step) : undefined;
  };
  const unsubscribe = subscribe(follow);
  follow();
  return () => {
    unsubscribe();
    stop?.();
  };
}
