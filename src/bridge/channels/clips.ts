/*
 * Declares what a page can do with the list of clips: read it, open or import a clip, remove and
 * restore it, and change several at once. Clips are named by id throughout, and the document
 * itself comes from `getClips` or with `clipsChanged`.
 */
import { z } from 'zod';
import type { ClipsDocument } from '../../shared/clips/clips-document.ts';
import type { Project } from '../../shared/project/document.ts';
import type { Media } from '../../shared/project/media.ts';
import { event, request } from '../channel.ts';
import { Text } from '../checks.ts';

/**
 * Sets no limit on the count. `setClipNote` adds its own with `ClipIds.max(6)`, which makes a new
 * schema and leaves this one as it is. Its note is cut, not refused: of 250 characters the first
 * 200 stay.
 */
const ClipIds = z.array(Text);

export const clipRequests = {
  getClips: request<() => ClipsDocument>('clips:get', []),
  openClip: request<(clipId: string) => Project | 'unreadable' | null>('clips:open', [Text], { otherwise: null }),
  importClip: request<(clipId: string) => Media | null>('clips:import', [Text], { otherwise: null }),
  removeClip: request<(clipId: string) => void>('clips:remove', [Text], { otherwise: undefined }),
  restoreClip: request<(clipId: string) => void>('clips:restore', [Text], { otherwise: undefined }),
  setClipNote: request<(clipIds: string[], note: string) => void>(
    'clips:setNote',
    [ClipIds.max(6), z.string().transform((note) => note.slice(0, 200))],
    { otherwise: undefined },
  ),
  /** Answers the clips that wear it now. */
  applyTemplateToClips: request<(clipIds: string[], templateId: string) => string[]>(
    'clips:applyTemplate',
    [ClipIds, Text],
    { otherwise: [] },
  ),
  clipsWithFacecams: request<(clipIds: string[]) => number>('clips:withFacecams', [ClipIds], { otherwise: 0 }),
  projectEdited: request<(projectId: string) => void>('clips:projectEdited', [Text], { otherwise: undefined }),
};

export const clipEvents = {
  clipsChanged: event<ClipsDocument>()('clips:changed', 'onClips'),
};
