import { z } from 'zod';
import { clamp } from '../../../../shared/clamp.ts';
import { storeOf } from '../../../stores/store.ts';

export const MAX_TILES = 6;

export const LAYOUTS = ['grid', 'rows', 'focus'] as const;
export const PAIR_LAYOUTS = ['side', 'stacked'] as const;

/** The least and the most of the stage's width that the streams beside the big one take. */
export const SIDE_RANGE = [0.14, 0.5] as const;

const SessionSchema = z.object({
  version: z.literal(1),
  /** In the order of their places. */
  streamerIds: z
    .array(z.string())
    .transform((ids) => [...new Set(ids)].slice(0, MAX_TILES))
    .catch([]),
  /** The big one, and the one that is heard where nothing else says who. */
  main: z.string().nullable().catch(null),
  /** For three and more streams. */
  layout: z.enum(LAYOUTS).catch('grid'),
  /** For two. */
  pair: z.enum(PAIR_LAYOUTS).catch('side'),
  /** The pictures fill their places and lose their edges. */
  fill: z.boolean().catch(false),
  side: z
    .number()
    .transform((share) => clamp(share, ...SIDE_RANGE))
    .catch(0.24),
  /** The list of streamers is unfolded. */
  rail: z.boolean().catch(true),
});
/** What the Viewer shows, and how: it is there again when the Viewer is opened anew. */
export type ViewerSession = z.infer<typeof SessionSchema>;

const KEY = 'strovia.viewer.session';

export function parseSession(text: string | null): ViewerSession {
  try {
    return SessionSchema.parse(JSON.parse(text ?? ''));
  } catch {
    return SessionSchema.parse({ version: 1 });
  }
}

function stored(): string | null {
  try {
    return localStorage.getItem(KEY);
  } catch {
    return null;
  }
}

export const session = storeOf(parseSession(stored()));

export function changeSession(change: Partial<ViewerSession>) {
  session.emit({ ...session.current(), ...change });
  try {
    localStorage.setItem(KEY, JSON.stringify(session.current()));
  } catch {
    // It still holds for as long as the page lives.
  }
}
