import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { Icon } from '../widgets/icon.tsx';
import { streamMessages } from '../words/stream-messages.ts';
import { useT } from '../words/use-t.ts';
import { setFavourite } from './set-favourite.ts';

export function FavouriteButton({ streamer: { id, favourite } }: { streamer: Streamer }) {
  const t = useT();
  const hint = t(favourite ? streamMessages.removeFavourite : streamMessages.addFavourite);
  return (
    <button
      type="button"
      className="btn sv-quiet sv-icon sv-small"
      aria-pressed={favourite}
      title={hint}
      aria-label={hint}
      onClick={() => setFavourite(id, !favourite)}
    >
      <Icon name={favourite ? 'ph-star' : 'i-star'} />
    </button>
  );
}
