import { z } from 'zod';
import { SOCIAL_PLATFORMS, type SocialPlatform } from '../../shared/accounts/social-platforms.ts';
import type { PostSite } from '../../shared/links/post-link.ts';
import { type Project, ProjectSchema } from '../../shared/project/document.ts';
import type { Aspect } from '../../shared/project/settings.ts';
import type { OverlayDetails } from '../../shared/settings/overlay-details.ts';
import { request } from '../channel.ts';
import { entriesOf, Text, textUpTo } from '../checks.ts';
import { type DrawnImage, DrawnImageSchema } from './render.ts';

/** Why nothing could be read of a post. */
type PostProblem = 'notALink' | 'private' | 'notFound' | 'unread' | 'offline';
export type PostAnswer =
  | { ok: true; details: Partial<OverlayDetails> }
  /** The site is null for a link that leads to no post. */
  | { ok: false; problem: PostProblem; site: PostSite | null };

/** What the phone of the settings shows: a kept frame of the open edit, or of the sample. */
export interface PreviewFrame {
  /** Its name among the kept frames. */
  file: string;
  aspect: Aspect;
  seconds: number;
  streamerId: string | null;
}

/** What the phone overlay shows around a clip: pictures, posts and their accounts. */
export const postRequests = {
  socialAvatar: request<(platform: SocialPlatform, handle: string) => string | null>(
    'socials:avatar',
    [z.enum(SOCIAL_PLATFORMS), Text],
    { otherwise: null },
  ),

  chooseOverlayPicture: request<() => string | null>('overlay:choosePicture', []),
  /** Reads a public post, and keeps its pictures. */
  overlayFromLink: request<(link: string) => PostAnswer>('overlay:fromLink', [textUpTo(2000)], {
    otherwise: { ok: false, problem: 'notALink', site: null },
  }),

  /** Keeps how the edit looks at this moment. */
  saveEditorFrame: request<(project: Project, texts: DrawnImage[], seconds: number) => void>(
    'overlay:saveEditorFrame',
    [ProjectSchema, entriesOf(DrawnImageSchema), z.number().min(0)],
  ),
  overlayPreviewFrame: request<() => PreviewFrame | null>('overlay:previewFrame', []),
};
