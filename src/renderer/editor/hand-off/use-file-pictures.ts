import { useEffect, useState } from 'react';
import type { Project } from '../../../shared/project/document.ts';
import type { Template } from '../../../shared/templates/template.ts';
import { fileOf, fileTemplate } from '../../../shared/versions/account-looks.ts';
import { stillImages } from '../../text/drawn-images.ts';
import { useEditor, useEditorState } from '../controller/editor-context.ts';

export interface FilePicture {
  /** The picture's address; undefined while it is being made. */
  still: string | 'failed' | undefined;
  /** The file's look; null for the clip's own. */
  template: Template | null;
  /** It is what the Editor shows. */
  isOnScreen: boolean;
  retry: () => void;
}

/**
 * Pictures of the groups' files at the playhead, made one after the other, and one for all groups that share a look.
 * There are none while every group gets the clip as it is.
 */
export function useFilePictures(groupIds: readonly string[]) {
  const editor = useEditor();
  const clip = useEditorState(({ base }) => base?.present);
  const looks = useEditorState((state) => state.looks);
  const viewing = useEditorState((state) => state.viewing);
  const [seconds] = useState(() => editor.now().time);
  const [stills, setStills] = useState<ReadonlyMap<Template | null, string>>(new Map());
  const [attempt, setAttempt] = useState(0);
  const shownIds = groupIds.join();

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt makes all of them again
  useEffect(() => {
    if (!clip || looks.length === 0) return;
    let hasEnded = false;
    setStills(new Map());
    const makeAll = async () => {
      for (const template of new Set(shownIds.split(',').map((id) => fileTemplate(looks, id)))) {
        const still = await stillOf(fileOf(clip, template), seconds).catch((error) => {
          if (!hasEnded) console.error("[render] a file's picture couldn't be made:", error);
          return null;
        });
        if (hasEnded) return;
        setStills((made) => new Map(made).set(template, still ?? 'failed'));
      }
    };
    void makeAll();
    return () => {
      hasEnded = true;
      strovia.stopRenderStills().catch(() => {});
    };
  }, [clip, looks, shownIds, seconds, attempt]);

  const pictureOf = (groupId: string): FilePicture | null => {
    if (looks.length === 0) return null;
    const template = fileTemplate(looks, groupId);
    const retry = () => setAttempt(attempt + 1);
    return { still: stills.get(template), template, isOnScreen: template === viewing, retry };
  };
  return { pictureOf, isMaking: groupIds.some((id) => pictureOf(id)?.still === undefined && looks.length > 0) };
}

const stillOf = async (file: Project, seconds: number) =>
  strovia.renderStill(file, await stillImages(file, seconds), seconds);
