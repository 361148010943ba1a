/*
 * Keeps the user's named caption looks in one JSON document and answers the requests to list,
 * save, change and delete them. Every edit maps the current list to a new one through the same
 * helper, and answers with the document that results. Looks are cut out of full project settings
 * and pass the schema before they are stored.
 */
import { randomUUID } from 'node:crypto';
import type { captionStyleRequests } from '../../bridge/channels/captions.ts';
import { CaptionLookSchema, type CaptionStyle, parseCaptionStyles } from '../../shared/looks/caption-look.ts';
import { captionLook, type ProjectSettings } from '../../shared/project/settings.ts';
import { createDocument } from '../core/document.ts';
import type { Handlers } from '../core/handlers.ts';
import { inUserData } from '../core/user-data.ts';

/** The caption looks that the user saved under a name, the newest first. */
const document = createDocument(() => inUserData('caption-styles.json'), parseCaptionStyles);

const change = (edit: (styles: readonly CaptionStyle[]) => CaptionStyle[]) =>
  document.change(({ styles }) => ({ version: 1, styles: edit(styles) }));

/** The schema also holds the captions where they can be seen. */
const lookOf = (settings: ProjectSettings) => CaptionLookSchema.parse(captionLook(settings));

export const captionStyleHandlers: Handlers<keyof typeof captionStyleRequests> = {
  listCaptionStyles: document.load,
  saveCaptionStyle: (name, settings) =>
    change((list) => [{ id: randomUUID(), name, updatedAt: Date.now(), look: lookOf(settings) }, ...list]),
  updateCaptionStyle: (id, { name, settings }) =>
    change((list) =>
      list.map((style) => {
        if (style.id !== id) return style;
        const look = settings ? lookOf(settings) : style.look;
        // A changed style keeps its place in the list, though its time is renewed. A name or look
        // that was not given stays as it was.
        return { ...style, name: name ?? style.name, look, updatedAt: Date.now() };
      }),
    ),
  deleteCaptionStyle: (id) => change((list) => list.filter((style) => style.id !== id)),
};
