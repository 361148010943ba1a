/*
 * Declares the calls that look for facecams in a media item, place one from given times and
 * remember the outcome.
 */
import { z } from 'zod';
import type { FacecamCheck, FoundPlace } from '../../shared/facecams/answer.ts';
import { type RememberFacecams, RememberFacecamsSchema } from '../../shared/facecams/remember.ts';
import { request } from '../channel.ts';
import { Text } from '../checks.ts';

/**
 * `placeFacecam` filters its times before cutting them to five, so bad entries take no place: `[1,
 * '2', NaN, 4]` becomes `[1, 4]`.
 */
export const facecamRequests = {
  detectFacecams: request<(mediaId: string) => FacecamCheck>('facecams:detect', [Text], {
    otherwise: { status: 'failed', reason: null },
  }),
  placeFacecam: request<(mediaId: string, times: number[]) => FoundPlace | null>(
    'facecams:place',
    [Text, z.array(z.unknown()).transform((times) => times.filter(Number.isFinite).slice(0, 5) as number[])],
    { otherwise: null },
  ),
  rememberFacecams: request<(input: RememberFacecams) => void>('facecams:remember', [RememberFacecamsSchema]),
};
