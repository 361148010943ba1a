/*
 * Turns the items of one row into blocks, skipping those outside the drawn pixels, and hands each
 * block its own media, copy and pointer offset. The memo compares props by identity, so a row is
 * drawn again only if the caller passes a new value: lists, sets and maps have to stay the same
 * objects while nothing in them changes. A row with children, as the main track is, gets new ones
 * whenever its parent renders and so is drawn each time.
 */
import { memo, type ReactNode } from 'react';
import type { Item } from '../../../../shared/project/document.ts';
import type { Media } from '../../../../shared/project/media.ts';
import { clipEnd } from '../../../../shared/project/time.ts';
import type { Translator } from '../../../../shared/words/translator.ts';
import type { EditorFacts } from '../../controller/editor-state.ts';
import { Block } from '../blocks/block.tsx';
import type { RowKind } from '../layout/rows.ts';
import type { HeldBlocks } from './held-blocks.ts';

interface LaneProps {
  id: string;
  kind: RowKind;
  height: number;
  items: readonly Item[];
  media: ReadonlyMap<string, Media>;
  missing: readonly string[];
  copies: EditorFacts['previewCopies'];
  hidesFacecams: boolean;
  selected: ReadonlySet<string>;
  held: HeldBlocks | undefined;
  /** The held block would land here. */
  isTarget: boolean;
  zoom: number;
  /** Blocks outside of these pixels are not drawn. */
  from: number;
  to: number;
  t: Translator;
  children?: ReactNode;
}

/** One row of blocks. */
export const Lane = memo(function Lane({
  id,
  kind,
  height,
  items,
  media,
  missing,
  copies,
  hidesFacecams,
  selected,
  held,
  isTarget,
  zoom,
  from,
  to,
  t,
  children,
}: LaneProps) {
  // At zoom 50 an item from 10 s to 12 s covers 500 to 600 pixels and is left out when from is
  // 600. Held blocks skip this test, since dx can carry them far from where their start says.
  const isNear = (item: Item) => item.start * zoom < to && clipEnd(item) * zoom > from;
  return (
    <div className={isTarget ? 'sv-lane sv-target' : 'sv-lane'} data-row={id} data-kind={kind} style={{ height }}>
      {items
        .filter((item) => held?.ids.has(item.id) || isNear(item))
        .map((item) => {
          const mediaId = 'mediaId' in item ? item.mediaId : '';
          const isHeld = held?.ids.has(item.id) ?? false;
          return (
            <Block
              key={item.id}
              item={item}
              kind={kind}
              media={media.get(mediaId)}
              isMissing={missing.includes(mediaId)}
              copy={copies[mediaId]}
              hidesFacecams={hidesFacecams}
              isSelected={selected.has(item.id)}
              isHeld={isHeld}
              dx={isHeld && held ? held.dx : 0}
              dy={isHeld && held ? held.dy : 0}
              zoom={zoom}
              t={t}
            />
          );
        })}
      {children}
    </div>
  );
});
