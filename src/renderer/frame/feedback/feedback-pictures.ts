import { useEffect, useRef, useState } from 'react';
import { MAX_FEEDBACK_PICTURES } from '../../../shared/system/feedback-limits.ts';
import { type SmallPicture, shrink } from './shrink-picture.ts';

interface Picture extends SmallPicture {
  id: number;
}

let nextPicture = 1;

const picturesIn = (data: DataTransfer | null) =>
  [...(data?.files ?? [])].filter((file) => file.type.startsWith('image/'));

/** The pictures of a feedback: pasted or dropped anywhere while it is open, or picked. */
export function useFeedbackPictures(onAdded: () => void) {
  const [pictures, setPictures] = useState<readonly Picture[]>([]);
  /** Shown, or being made ready. */
  const taken = useRef(0);

  const add = async (files: readonly Blob[]) => {
    for (const file of files) {
      if (taken.current >= MAX_FEEDBACK_PICTURES) return;
      taken.current++;
      const picture = await shrink(file);
      if (!picture) {
        taken.current--;
        continue;
      }
      const id = nextPicture++;
      setPictures((now) => [...now, { ...picture, id }]);
      onAdded();
    }
  };
  const addNow = useRef(add);
  useEffect(() => {
    addNow.current = add;
  });

  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    document.addEventListener(
      'paste',
      (event) => {
        const files = picturesIn(event.clipboardData);
        if (!files.length) return;
        event.preventDefault();
        void addNow.current(files);
      },
      { signal },
    );
    document.addEventListener(
      'dragover',
      (event) => {
        if (event.dataTransfer?.types.includes('Files')) event.preventDefault();
      },
      { signal },
    );
    document.addEventListener(
      'drop',
      (event) => {
        if (!event.dataTransfer?.files.length) return;
        event.preventDefault();
        void addNow.current(picturesIn(event.dataTransfer));
      },
      { signal },
    );
    return () => listening.abort();
  }, []);

  return {
    pictures,
    pick: async () => {
      const room = MAX_FEEDBACK_PICTURES - taken.current;
      if (room <= 0) return;
      const files = await strovia.pickFeedbackPictures(room);
      await add(files.map((bytes) => new Blob([new Uint8Array(bytes)])));
    },
    remove: (id: number) => {
      taken.current--;
      setPictures((now) => now.filter((picture) => picture.id !== id));
    },
  };
}
