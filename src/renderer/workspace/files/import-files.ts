import type { ImportedMedia } from '../../../bridge/channels/media.ts';
import { addMedia } from '../../../shared/project/add-media.ts';
import type { Lane } from '../../../shared/project/document.ts';
import { laneOf } from '../../../shared/project/queries.ts';
import { newId } from '../../frame/new-id.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { editorMessages } from '../editor-messages.ts';
import { dropFiles } from '../edits/drop-media.ts';

/** A place on the timeline where files of the system were dropped. */
export interface TimelineDrop {
  /** The project that was shown then: the files are for no other. */
  projectId: string;
  time: number;
  lane: Lane;
}

/** Reads files into the project, those that the user picks when none are given, and places dropped ones. */
export async function importFiles(editor: Editor, paths?: string[], drop?: TimelineDrop) {
  await take(editor, () => strovia.importMedia(paths), drop);
}

/** What the user pastes: files, else pictures that are no files yet. Answers whether there was anything of the kind. */
export async function importPasted(editor: Editor, files: readonly File[]): Promise<boolean> {
  const paths = (await Promise.all(files.map((file) => strovia.pathForFile(file)))).filter((path) => path !== '');
  const pictures = files.filter(({ type }) => type.startsWith('image/'));
  if (paths.length > 0) await importFiles(editor, paths);
  else if (pictures.length > 0) await take(editor, () => importPictures(pictures));
  return paths.length + pictures.length > 0;
}

async function importPictures(pictures: readonly File[]): Promise<ImportedMedia> {
  const answers = await Promise.all(
    pictures.map(async (picture) => strovia.pastePicture(new Uint8Array(await picture.arrayBuffer()))),
  );
  return { items: answers.flatMap(({ items }) => items), refused: answers.flatMap(({ refused }) => refused) };
}

async function take(editor: Editor, read: () => Promise<ImportedMedia>, drop?: TimelineDrop) {
  let answer: ImportedMedia;
  try {
    answer = await read();
  } catch (error) {
    editor.notifyFailed(words()(editorMessages.filesNotAdded), error);
    return;
  }
  if (drop) await place(editor, answer, drop);
  else editor.edit((project) => addMedia(project, answer.items));
  if (answer.refused.length > 0) editor.notify(words()(editorMessages.animatedWebpRefused));
}

/** A drag that is under way is let go first, or its end would undo what is placed now. */
async function place(editor: Editor, { items }: ImportedMedia, { projectId, time, lane }: TimelineDrop) {
  await editor.whenReleased();
  if (editor.now().project?.id !== projectId) return;
  const ids = items.map(newId);
  editor.edit((project) => dropFiles(project, items, time, lane, ids, editor.now().magnet));
  const { project } = editor.now();
  const placed = ids.filter((id) => project && ![undefined, 'video'].includes(laneOf(project, id)));
  if (placed.length > 0) editor.select(placed.at(-1) ?? null);
}
