import {
  type AccountsDocument,
  BrandGroupSchema,
  SocialAccountSchema,
  StreamerSchema,
  WatchGroupSchema,
} from '../../../shared/accounts/accounts-document.ts';
import { isRecord } from '../../../shared/repair.ts';
import { type SyncKind, type SyncRecord, syncKey } from '../../../shared/sync/sync-record.ts';
import { type Template, TemplateSchema } from '../../../shared/templates/template.ts';
import { readPrefs, type SyncPrefs } from './prefs.ts';
import { recordHash } from './record-hash.ts';

/** All that the computers of an account have in common. */
export interface Setup {
  readonly accounts: AccountsDocument;
  readonly templates: readonly Template[];
  readonly prefs: SyncPrefs;
}

interface ItemData {
  streamer: AccountsDocument['streamers'][number];
  group: AccountsDocument['groups'][number];
  social: AccountsDocument['socials'][number];
  watchGroup: AccountsDocument['watchGroups'][number];
  template: Template;
  prefs: SyncPrefs;
}
type ItemOf<Kind extends SyncKind> = { readonly kind: Kind; readonly id: string; readonly data: ItemData[Kind] };
export type SyncItem = { [Kind in SyncKind]: ItemOf<Kind> }[SyncKind];

/** The items of a setup by their keys. Templates are given as they stand, with the paths of their pictures. */
export function itemsOf({ accounts, templates, prefs }: Setup): Map<string, SyncItem> {
  const items: SyncItem[] = [
    ...accounts.streamers.map((data) => ({ kind: 'streamer' as const, id: data.id, data })),
    ...accounts.groups.map((data) => ({ kind: 'group' as const, id: data.id, data })),
    ...accounts.socials.map((data) => ({ kind: 'social' as const, id: data.id, data })),
    ...accounts.watchGroups.map((data) => ({ kind: 'watchGroup' as const, id: data.id, data })),
    ...templates.map((data) => ({ kind: 'template' as const, id: data.id, data })),
  ];
  if (Object.keys(prefs).length > 0) items.push({ kind: 'prefs', id: 'prefs', data: prefs });
  return new Map(items.map((item) => [syncKey(item), item]));
}

const SCHEMAS = {
  streamer: StreamerSchema,
  group: BrandGroupSchema,
  social: SocialAccountSchema,
  watchGroup: WatchGroupSchema,
  template: TemplateSchema,
};

/** A record as this release keeps its item; undefined when it can't read it. */
export function readItem({ kind, id, data }: Pick<SyncRecord, 'kind' | 'id' | 'data'>): SyncItem | undefined {
  if (kind === 'prefs') return isRecord(data) ? { kind, id, data: readPrefs(data) } : undefined;
  const read = SCHEMAS[kind].safeParse(data);
  return read.success && read.data.id === id ? ({ kind, id, data: read.data } as SyncItem) : undefined;
}

/** Says of a picture's path where it is to be found instead. */
export type PathMapping = (path: string) => string | undefined;

/** A template with other paths to its pictures; undefined when one of them leads nowhere. */
export function withPicturePaths(template: Template, newPath: PathMapping): Template | undefined {
  const moved = (images: Template['images']) =>
    images.flatMap((image) => {
      const path = newPath(image.path);
      return path === undefined ? [] : [{ ...image, path }];
    });
  const { withCam } = template;
  const result = {
    ...template,
    images: moved(template.images),
    withCam: withCam && { ...withCam, images: moved(withCam.images) },
  };
  return picturesOf(result).length === picturesOf(template).length ? result : undefined;
}

export const picturesOf = ({ images, withCam }: Template) => [...images, ...(withCam?.images ?? [])];

/** An item in the form in which it travels; undefined for a template whose pictures the account doesn't have yet. */
export function travelling(item: SyncItem, placeholderOf: PathMapping): SyncItem | undefined {
  if (item.kind !== 'template') return item;
  const data = withPicturePaths(item.data, placeholderOf);
  return data && { ...item, data };
}

/** Stands for the hash of a template that waits for its pictures: it equals no other. */
export const WAITING = 'waiting';

export function hashesOf(setup: Setup, placeholderOf: PathMapping): Map<string, string> {
  const hashes = new Map<string, string>();
  for (const [key, item] of itemsOf(setup)) {
    const sent = travelling(item, placeholderOf);
    hashes.set(key, sent ? recordHash(sent.data) : WAITING);
  }
  return hashes;
}
