import { z } from 'zod';
import type { Site } from './site-hosts.ts';

/** Texts that must not be taken for each other. */
type Named<Name extends string> = string & { readonly ' name': Name };

/** What an opened VOD goes by: random, and known until Strovia quits. Its address and its notices carry it. */
export type VodId = Named<'VodId'>;
export const VodIdSchema = z.string().transform((text) => text as VodId);

/** What a VOD goes by whenever its link is opened: "twitch:2312345678". */
export type VodKey = Named<'VodKey'>;
export const VodKeySchema = z
  .string()
  .max(300)
  .transform((text) => text as VodKey);

/** What the service that finds highlights calls a VOD. */
export type HighlightsKey = Named<'HighlightsKey'>;

export const vodKey = (platform: Site, id: string) => `${platform}:${id}` as VodKey;
