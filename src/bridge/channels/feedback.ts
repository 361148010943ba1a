/*
 * Lets a page pick pictures for feedback, at most one to five of them, and send the feedback off.
 */
import { z } from 'zod';
import { request } from '../channel.ts';
import { Anything } from '../checks.ts';

export const feedbackRequests = {
  pickFeedbackPictures: request<(max: number) => Uint8Array[]>('feedback:pickPictures', [z.int().min(1).max(5)], {
    otherwise: [],
  }),
  sendFeedback: request<(input: unknown) => { ok: true } | { ok: false; reason: 'offline' | 'failed' }>(
    'feedback:send',
    [Anything],
  ),
};
