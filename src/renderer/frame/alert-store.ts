import type { Project } from '../../shared/project/document.ts';
import { keptList } from '../../shared/project/kept.ts';
import type { Aspect } from '../../shared/project/settings.ts';
import { storeOf, useStore } from '../stores/store.ts';
import { mediaThumbSrc } from './media-address.ts';
import { newId } from './new-id.ts';

/** Follows the jobs of one press of Render, on every screen, until its files are written. */
export interface RenderAlert {
  id: string;
  projectId: string;
  streamerId: string | null;
  /** What is still to come before the render can be made; the user can give it up. */
  waiting: { readonly text: string; readonly giveUp: () => void } | null;
  /** null while the render is still being drawn and queued. */
  jobIds: readonly string[] | null;
  /** Why it never reached the queue. */
  problem: string | null;
  /** What its files have to be made without, and why. The user is to see that before it goes. */
  lacks: readonly string[];
  /** Its files are written, and it stays until the user has closed it. */
  isToRead: boolean;
  /** Hidden in the Queue tab. */
  away: boolean;
  /** Newer ones have taken its room. */
  leaving: boolean;
  title: string;
  cover: string | null;
  aspect: Aspect;
}

const MOST_SHOWN = 3;

const store = storeOf<readonly RenderAlert[]>([]);

/** The oldest first. */
export const useRenderAlerts = () => useStore(store);

/** Renders that the queue doesn't know of yet: their clips are still being finished or drawn. */
const onTheirWay = (alerts: readonly RenderAlert[]) =>
  alerts.filter(({ jobIds, problem }) => jobIds === null && problem === null);

export const useRendersOnTheirWay = () => onTheirWay(useRenderAlerts());

let clips: string[] = [];

/** Their projects: the same list for as long as these stay, whatever else the alerts tell. */
export function clipsOnTheirWay(): readonly string[] {
  const now = onTheirWay(store.current()).map(({ projectId }) => projectId);
  clips = keptList(clips, now);
  return clips;
}

export const useClipsOnTheirWay = () => useStore({ subscribe: store.subscribe, current: clipsOnTheirWay });

const isShown = ({ away, leaving }: RenderAlert) => !away && !leaving;

export const isAnyShown = () => store.current().some(isShown);

/** Cards lie over the video that the user edits: those that would stay there come one after the other. */
export function hasRoomToRead(): boolean {
  const shown = store.current().filter(isShown);
  return shown.length < MOST_SHOWN && !shown.some(({ isToRead }) => isToRead);
}

/** Lets the oldest go when more are shown than there is room for. */
function makeRoom(alerts: readonly RenderAlert[]): readonly RenderAlert[] {
  const shown = alerts.filter(isShown);
  const toRead = shown.find(({ isToRead }) => isToRead);
  const stay = new Set(shown.filter((alert) => !alert.isToRead || alert === toRead).slice(-MOST_SHOWN));
  return alerts.map((alert) => (isShown(alert) && !stay.has(alert) ? { ...alert, leaving: true } : alert));
}

const change = (edit: (alerts: readonly RenderAlert[]) => readonly RenderAlert[]) =>
  store.emit(makeRoom(edit(store.current())));

const patch = (id: string, fields: Partial<RenderAlert>) =>
  change((alerts) => alerts.map((alert) => (alert.id === id ? { ...alert, ...fields } : alert)));

export function showRenderAlert(project: Project): string {
  const id = newId();
  const { name: title, settings } = project;
  const alert = {
    id,
    projectId: project.id,
    streamerId: project.streamerId,
    waiting: null,
    jobIds: null,
    problem: null,
    lacks: [],
    isToRead: false,
    away: false,
    leaving: false,
    title,
    cover: coverOf(project),
    aspect: settings.aspect,
  };
  change((alerts) => [...alerts, alert]);
  return id;
}

/** A picture of the first video on the main track. */
function coverOf({ video, media }: Project): string | null {
  const videos = new Set(media.filter(({ kind }) => kind === 'video').map(({ id }) => id));
  const [first] = video.filter(({ mediaId }) => videos.has(mediaId)).sort((one, other) => one.start - other.start);
  return first ? mediaThumbSrc(first.mediaId) : null;
}

export const showWaiting = (id: string, waiting: RenderAlert['waiting']) => patch(id, { waiting });

export const tellLack = (id: string, lack: string) =>
  change((alerts) =>
    alerts.map((alert) => (alert.id === id ? { ...alert, lacks: [...new Set([...alert.lacks, lack])] } : alert)),
  );

export const followJobs = (id: string, jobIds: readonly string[]) => patch(id, { jobIds });

export const keepToRead = (id: string) => patch(id, { isToRead: true });

/** Stays with the user as a failed render. */
export const failAlert = (id: string, problem: string) => patch(id, { problem });

/** Hides it; it goes on following its jobs. */
export const sendAway = (id: string) => patch(id, { away: true, leaving: false });

export const bringBack = (id: string) =>
  change((alerts) => {
    const alert = alerts.find((each) => each.id === id);
    if (!alert) return alerts;
    return [...alerts.filter((each) => each !== alert), { ...alert, away: false, leaving: false }];
  });

export const removeAlert = (id: string) => change((alerts) => alerts.filter((alert) => alert.id !== id));
