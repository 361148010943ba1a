import { type EditHistory, inEverySnapshot } from '../../../shared/edits/history.ts';
import type { FacecamAnswer } from '../../../shared/facecams/answer.ts';
import type { Project } from '../../../shared/project/document.ts';
import { answerWithTemplate } from '../../../shared/templates/follow-facecams.ts';
import { facecamChoice, type Template } from '../../../shared/templates/template.ts';
import { explainFailure, type FailureReason, failureReason } from '../../../shared/words/failure.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { mediaFileSrc } from '../../frame/media-address.ts';
import { newId } from '../../frame/new-id.ts';
import type { Editor } from '../controller/editor.ts';
import type { EditorState } from '../controller/editor-state.ts';
import type { CamSearch } from '../controller/facecam-task.ts';
import { whenAtRest } from '../controller/when-at-rest.ts';
import { facecamMessages } from './facecam-messages.ts';

/** Has every video of the main track searched for cams, once it is there. Answers how to end that. */
export function followVideos(editor: Editor): () => void {
  const { now, set, subscribe } = editor;
  return subscribe(() => {
    const ids = unsearched(now());
    if (ids.length === 0) return;
    const searches = ids.map((id) => [id, searchOf(id)] as const);
    set({ camSearches: { ...now().camSearches, ...Object.fromEntries(searches) } });
    for (const [id, search] of searches) void takeAnswer(editor, id, search);
  });
}

/** Searches those videos once more that could not be searched. */
export function searchAgain({ now, set }: Editor) {
  const searches = Object.entries(now().camSearches).filter(([, { state }]) => state !== 'failed');
  set({ camSearches: Object.fromEntries(searches) });
}

/** What there is to tell of the searches: the first that goes on, else the first that has failed. */
export function shownSearch(state: EditorState): CamSearch | undefined {
  const { camSearches, missing } = state;
  const searches = videosOf(state).flatMap((id) => (missing.includes(id) ? [] : (camSearches[id] ?? [])));
  return searches.find((search) => search.state === 'searching') ?? searches[0];
}

export const whyNotSearched = (t: Translator, reason: FailureReason | null) =>
  explainFailure(t, t(facecamMessages.facecamNotChecked), reason);

/** What is on the main track of a clip that may have facecams. The design of a template is no clip. */
function videosOf({ base, design }: EditorState): string[] {
  const clip = base?.present;
  if (!clip || design || (clip.template && facecamChoice(clip.template) === 'without')) return [];
  return clip.video.map(({ mediaId }) => mediaId);
}

function unsearched(state: EditorState): string[] {
  const { base, saved, camSearches } = state;
  const clip = base?.present;
  const isOpen = (id: string) => {
    const media = clip?.media.find((item) => item.id === id);
    // The main process looks for the file where the last save says that it is.
    const isKnown = media?.kind === 'video' && saved?.media.includes(media);
    return isKnown && !clip?.facecamsChecked.includes(id) && camSearches[id]?.src !== mediaFileSrc(id);
  };
  return [...new Set(videosOf(state))].filter(isOpen);
}

/** The searches of the clip's videos that go on or have failed; what was found is in the clip. */
export const openSearches = (state: EditorState) =>
  [...new Set(videosOf(state))].flatMap((mediaId) => {
    const search = state.camSearches[mediaId];
    return search ? [{ mediaId, ...search }] : [];
  });

type RunningSearch = Extract<CamSearch, { state: 'searching' }>;

const searchOf = (mediaId: string): RunningSearch => ({
  src: mediaFileSrc(mediaId),
  state: 'searching',
  answer: strovia.detectFacecams(mediaId).catch((error) => ({ status: 'failed', reason: failureReason(error) })),
});

async function takeAnswer(editor: Editor, mediaId: string, search: RunningSearch) {
  const { now, set } = editor;
  const answer = await search.answer;
  await whenAtRest(editor);
  const { base, design, templates, camSearches, hasEnded } = now();
  if (hasEnded || camSearches[mediaId] !== search) return;
  const { [mediaId]: _, ...others } = camSearches;
  if (answer.status === 'failed') {
    set({ camSearches: { ...others, [mediaId]: { src: search.src, state: 'failed', reason: answer.reason } } });
  } else {
    // While a template is designed the clip rests. It asks again when it is back, and gets the same answer at once.
    const isThere = base && !design;
    set({ camSearches: others, ...(isThere && { base: withAnswer(base, mediaId, answer.result, templates) }) });
  }
}

/** Tells every step of the clip where the cams are: no undo takes that back. A block has one id in all of them. */
function withAnswer(history: EditHistory, mediaId: string, answer: FacecamAnswer, templates: readonly Template[]) {
  const ids: string[] = [];
  return inEverySnapshot(history, (project: Project) => {
    if (!project.media.some(({ id }) => id === mediaId)) return project;
    let used = 0;
    const nextId = () => {
      const id = ids[used] ?? newId();
      ids[used] = id;
      used += 1;
      return id;
    };
    return answerWithTemplate(project, mediaId, answer, templates, nextId);
  });
}
