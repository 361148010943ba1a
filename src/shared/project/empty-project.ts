import type { Project } from './document.ts';
import { DEFAULT_SETTINGS } from './settings.ts';

export function emptyProject(id: string, name: string): Project {
  return {
    version: 1,
    id,
    name,
    streamerId: null,
    note: null,
    settings: DEFAULT_SETTINGS,
    media: [],
    video: [],
    overlays: [],
    texts: [],
    shapes: [],
    captions: [],
    heldCaptions: [],
    captionsModel: null,
    captionsLanguage: null,
    captionsSpokenLanguage: null,
    captionWords: [],
    music: [],
    sfx: [],
    facecams: [],
    facecamsChecked: [],
    offcuts: [],
    fitTimeline: false,
    captionsOnOpen: false,
    template: null,
  };
}
