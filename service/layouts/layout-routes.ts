import { join } from 'node:path';
import { z } from 'zod';
import { createDocument } from '../../src/main/core/document.ts';
import { type Layout, layoutKey, readLayout } from '../../src/shared/facecams/layout.ts';
import { SITES } from '../../src/shared/links/site-hosts.ts';
import type { Account, Accounts } from '../accounts/accounts.ts';
import { ownFolder } from '../accounts/own-folder.ts';
import { forAccount } from '../accounts/sessions.ts';
import type { Routes } from '../routes.ts';
import { mergeLayouts } from './merge-layouts.ts';

const StreamerSchema = z.object({ platform: z.enum(SITES), channel: z.string().min(1) });
const QuestionSchema = z.object({ streamers: z.array(StreamerSchema).max(200) });

/** What one user told last of each streamer, and when. */
type Told = Readonly<Record<string, Layout & { readonly at: number }>>;

/** What users know of streamers' facecams, for all who watch the same ones. */
export function layoutRoutes(accounts: Accounts, folder: string): Routes {
  const documents = new Map<string, ReturnType<typeof createDocument<Told>>>();
  const toldBy = (account: Account) => {
    const file = join(ownFolder(folder, account), 'layouts.json');
    const document =
      documents.get(account.id) ??
      createDocument<Told>(
        () => file,
        (raw) => ({ value: (raw ?? {}) as Told, isWhole: true }),
      );
    documents.set(account.id, document);
    return document;
  };
  return {
    'PUT /v1/layouts': forAccount(accounts, async (account, request) => {
      const told = (await request.json()) as { readonly streamer?: unknown };
      const { success, data } = StreamerSchema.safeParse(told.streamer);
      if (!success) return new Response(null, { status: 400 });
      const layout = { ...readLayout(told), at: Date.now() };
      await toldBy(account).change((all) => ({ ...all, [layoutKey(data)]: layout }));
      return Response.json({});
    }),
    'POST /v1/layouts/query': forAccount(accounts, async (_, request) => {
      const { success, data } = QuestionSchema.safeParse(await request.json());
      if (!success) return new Response(null, { status: 400 });
      const told = await Promise.all(accounts.all.map((account) => toldBy(account).load()));
      const layouts = data.streamers.map(layoutKey).flatMap((key) => {
        const known = told.flatMap((all) => all[key] ?? []).toSorted((one, other) => other.at - one.at);
        return known.length > 0 ? [[key, mergeLayouts(known)]] : [];
      });
      return Response.json({ layouts: Object.fromEntries(layouts) });
    }),
  };
}
