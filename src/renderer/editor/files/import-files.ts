import type { ImportedMedia } from '../../../bridge/channels/media.ts';
import { dropFiles } from '../../../shared/edits/drop-media.ts';
import { addMedia } from '../../../shared/project/add-media.ts';
import type { Lane } from '../../../shared/project/document.ts';
import { laneOf } from '../../../shared/project/queries.ts';
import type { FileDrop } from '../../../shared/reports/file-drop.ts';
import { newId } from '../../frame/new-id.ts';
import { tellAnywhere } from '../../frame/toast-anywhere.tsx';
import { fontMessages } from '../../text/fonts/font-messages.ts';
import type { Editor } from '../controller/editor.ts';
import { words } from '../controller/notes.ts';
import { droppedFiles } from './dropped-files.ts';
import { fileMessages } from './file-messages.ts';

/** Where files of the system were let go: over the media panel, or over the timeline. */
interface Drop {
  x: number;
  y: number;
  timeline?: {
    /** The project that was shown then: the files are for no other. */
    projectId: string;
    time: number;
    lane: Lane;
    row?: string | undefined;
  };
}

/** A toast has room for so many. */
const MOST_NAMES = 3;

type Outcome = Pick<FileDrop, 'files' | 'waited' | 'skipped'>;

/** Reads files into the project, those that the user picks when none are given, and places dropped ones. */
export async function importFiles(editor: Editor, paths?: string[], drop?: Drop) {
  const answer = await read(editor, () => strovia.importMedia(paths));
  const report = (outcome: Outcome) => drop && reportDrop(drop, outcome);
  if (!answer) report({ files: [], skipped: 'failed' });
  else if (drop?.timeline) report(await place(editor, answer, paths ?? [], drop.timeline));
  else {
    add(editor, answer);
    report({ files: droppedFiles(paths ?? [], answer) });
  }
}

/** Where files of the system lie; pictures that were never saved lie nowhere. */
export async function pathsOf(files: Iterable<File>): Promise<string[]> {
  const paths = await Promise.all([...files].map((file) => strovia.pathForFile(file)));
  return paths.filter((path) => path !== '');
}

/** What the user pastes: files, else pictures that are no files yet. Answers whether there was anything of the kind. */
export async function importPasted(editor: Editor, files: readonly File[]): Promise<boolean> {
  const paths = await pathsOf(files);
  const pictures = files.filter(({ type }) => type.startsWith('image/'));
  if (paths.length > 0) await importFiles(editor, paths);
  else if (pictures.length > 0) {
    const answer = await read(editor, () => importPictures(pictures));
    if (answer) add(editor, answer);
  }
  return paths.length + pictures.length > 0;
}

async function importPictures(pictures: readonly File[]): Promise<ImportedMedia> {
  const answers = await Promise.all(
    pictures.map(async (picture) => strovia.pastePicture(new Uint8Array(await picture.arrayBuffer()))),
  );
  return {
    items: answers.flatMap(({ items }) => items),
    refused: answers.flatMap(({ refused }) => refused),
    unread: answers.flatMap(({ unread }) => unread),
  };
}

/** Tells the user of files that can't be had, also where the Editor was left while they were read. */
async function read(editor: Editor, ask: () => Promise<ImportedMedia>): Promise<ImportedMedia | null> {
  try {
    const answer = await ask();
    const { items, refused, unread } = answer;
    if (editor.now().hasEnded) {
      const names = [...items, ...refused].map(({ name }) => name);
      if (names.length + unread.length > 0) {
        tellAnywhere({ key: Date.now(), text: notAdded([...names, ...unread]), failed: true });
      }
      return null;
    }
    if (refused.length > 0) editor.notify(words()(fileMessages.animatedWebpRefused));
    if (unread.length > 0) editor.notifyFailed(notAdded(unread));
    return answer;
  } catch (error) {
    editor.notifyFailed(words()(fontMessages.filesNotAdded), error);
    return null;
  }
}

function notAdded(names: readonly string[]): string {
  const told = [...names.slice(0, MOST_NAMES), ...(names.length > MOST_NAMES ? ['…'] : [])].join(', ');
  return `${words()(fontMessages.filesNotAdded)} · ${told}`;
}

const add = (editor: Editor, { items }: ImportedMedia) => editor.edit((project) => addMedia(project, items));

async function place(
  editor: Editor,
  answer: ImportedMedia,
  paths: readonly string[],
  { projectId, time, lane }: NonNullable<Drop['timeline']>,
): Promise<Outcome> {
  // A drag that is under way is let go first, or its end would undo what is placed now.
  const waited = (await editor.whenReleased()) && { waited: true };
  if (editor.now().project?.id !== projectId) {
    return { files: droppedFiles(paths, answer), ...waited, skipped: 'other-edit' };
  }
  const ids = answer.items.map(() => newId());
  editor.edit((project) => dropFiles(project, answer.items, time, lane, ids, editor.now().magnet));
  const { project } = editor.now();
  if (!project) return { files: [] };
  const onLayers = ids.filter((id) => ![undefined, 'video'].includes(laneOf(project, id)));
  if (onLayers.length > 0) editor.select(onLayers.slice(-1));
  return { files: droppedFiles(paths, answer, { project, ids }), ...waited };
}

function reportDrop({ x, y, timeline }: Drop, outcome: Outcome) {
  const where = timeline && { at: timeline.time, lane: timeline.lane, row: timeline.row };
  const report: FileDrop = { place: timeline ? 'timeline' : 'media', x, y, ...where, ...outcome };
  strovia.reportFileDrop(report).catch(() => {});
}
