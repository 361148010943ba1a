/*
 * Draws the buttons of one tile and hands each press to the session, the stream or the module for
 * the separate window. It keeps no state of its own. The props decide on the grip and the button
 * for the main place, and a setting on the reload button. The window button has two faces,
 * depending on whether this stream is the one that is out.
 */
import { useSettings } from '../../../stores/settings-store.ts';
import { useStore } from '../../../stores/store.ts';
import { pressToDrag } from '../../../widgets/drag.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { liveMessages } from '../live-messages.ts';
import { changeSession } from '../session/session.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { reloadStream } from '../stream/stream-watch.ts';
import { closeStream } from '../streams/open-streams.ts';
import { bringBack, inOwnWindow, popOut } from '../streams/own-window.ts';
import { GlassButton } from './glass-button.tsx';
import { moveTile } from './move-tile.ts';
import { tileMessages } from './tile-messages.ts';

interface TileToolsProps {
  stream: LiveStream;
  /**
   * Goes into the labels of the buttons, so that the same button on several tiles can be told
   * apart by a screen reader.
   */
  name: string;
  /** It could be the big one, and isn't. */
  canBeMain: boolean;
  /**
   * Without it there is no grip, and so neither dragging nor arrow keys from this tile.
   */
  canMove: boolean;
}

/** What can be done with a tile; it comes with the pointer, or the keyboard's focus. */
export function TileTools({ stream, name, canBeMain, canMove }: TileToolsProps) {
  const t = useT();
  const [settings] = useSettings();
  // The store holds a single stream, so while another one is out, this tile still offers to pop
  // out.
  const isOut = useStore(inOwnWindow) === stream;
  const { streamerId } = stream;
  // The grip's drag item must keep the kind "stream" and the streamer's id: the drop target in
  // Tile checks the one and swaps by the other.
  return (
    <span className="sv-tile-tools">
      {canMove && (
        <button
          type="button"
          className="btn sv-glass sv-icon sv-small sv-grip"
          title={t(tileMessages.reorder)}
          aria-label={t(tileMessages.reorder)}
          onPointerDown={(press) => pressToDrag(press, { item: { kind: 'stream', id: streamerId }, copy: null })}
          onKeyDown={({ key }) => {
            // Steps go by the order in the session, not by where tiles stand on the screen. In [a,
            // b, c], left or up on b gives [b, a, c]. At either end there is no neighbour, and
            // moveTile leaves the order alone.
            const step = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }[key];
            if (step) moveTile(streamerId, step);
          }}
        >
          <Icon name="q-dots" />
        </button>
      )}
      {canBeMain && (
        <GlassButton
          icon="i-lay-focus"
          hint={t(tileMessages.makeMain)}
          label={t(tileMessages.makeNamedMain, { name })}
          onPress={() => changeSession({ main: streamerId })}
        />
      )}
      {settings?.showReloadButton && (
        <GlassButton
          icon="ph-arrow-clockwise"
          hint={t(tileMessages.reloadStream)}
          label={t(tileMessages.reloadNamed, { name })}
          onPress={() => reloadStream(stream)}
        />
      )}
      <GlassButton
        icon="ph-picture-in-picture"
        hint={t(isOut ? tileMessages.bringBack : liveMessages.popOut)}
        label={t(isOut ? tileMessages.bringBackNamed : tileMessages.popOutNamed, { name })}
        onPress={() => (isOut ? bringBack() : popOut(stream))}
      />
      <GlassButton
        icon="i-close"
        hint={t(tileMessages.closeStream)}
        label={t(tileMessages.closeNamed, { name })}
        onPress={() => closeStream(streamerId)}
      />
    </span>
  );
}
