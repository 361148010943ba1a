/*
 * Lets a page report its current scene, checked by the shared schema, even before sign-in.
 */
import { type PresenceScene, PresenceSceneSchema } from '../../shared/presence/presence-scene.ts';
import { request } from '../channel.ts';

export const presenceRequests = {
  reportPresence: request<(scene: PresenceScene) => void>('presence:report', [PresenceSceneSchema], {
    beforeSignIn: true,
    otherwise: undefined,
  }),
};
