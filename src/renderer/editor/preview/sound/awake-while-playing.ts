import type { EditorStore } from '../../controller/editor-store.ts';
import { letSleep, wake } from './sound-output.ts';

/** Lets the sound chain run only while the Editor plays. Answers how to end that. */
export function awakeWhilePlaying({ now, subscribe }: Pick<EditorStore, 'now' | 'subscribe'>) {
  let isAwake: boolean | undefined;
  const follow = () => {
    const { playing } = now();
    if (playing === isAwake) return;
    isAwake = playing;
    if (playing) wake();
    else letSleep();
  };
  const unsubscribe = subscribe(follow);
  follow();
  return () => {
    unsubscribe();
    letSleep();
  };
}
