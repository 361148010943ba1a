/*
 * Shows the font catalogue as a grid of cards that can be narrowed by a search and by kind. The
 * query belongs to the parent, while the chosen kind and the number of cards shown are kept here.
 * A change to either filter goes through startOver, so that the new results begin at their top
 * with one page of cards. Picking a card or pressing Enter only calls onPick; the parent does the
 * adding and tells through "adding" which family is under way.
 */
import { useMemo, useRef, useState } from 'react';
import { validFamily } from '../../../shared/fonts/google-fonts.ts';
import { familyNamed } from '../../../shared/fonts/user-font.ts';
import type { Message } from '../../../shared/words/message.ts';
import { SearchField } from '../../widgets/search-field.tsx';
import { whenSeen } from '../../widgets/when-seen.ts';
import { useT } from '../../words/use-t.ts';
import { browseGoogleFonts, FONT_KINDS, type FontKind, GOOGLE_FONTS } from './catalogue.ts';
import { FontCard } from './font-card.tsx';
import { fontMessages } from './font-messages.ts';
import { useUserFonts } from './user-fonts.ts';

/** Cards are added so many at a time, as the end of the list comes into view. */
const PAGE = 60;

const KIND_NAMES: Readonly<Record<FontKind, Message>> = {
  sans: fontMessages.fontsSans,
  serif: fontMessages.fontsSerif,
  display: fontMessages.fontsDisplay,
  handwriting: fontMessages.fontsHandwriting,
  mono: fontMessages.fontsMono,
};

interface GoogleFontsTabProps {
  query: string;
  onQuery: (query: string) => void;
  /** The family that is being added. */
  adding: string | null;
  onPick: (family: string) => void;
}

/** The catalogue, each family shown in its own letters. */
export function GoogleFontsTab({ query, onQuery, adding, onPick }: GoogleFontsTabProps) {
  const t = useT();
  // Until the user's fonts are known the list is empty, and cards show their kind in place of
  // "added".
  const fonts = useUserFonts()?.fonts ?? [];
  const [kind, setKind] = useState<FontKind | null>(null);
  const [count, setCount] = useState(PAGE);
  const grid = useRef<HTMLDivElement>(null);
  const found = useMemo(() => browseGoogleFonts(query, kind), [query, kind]);
  // A name that the catalogue lacks can still be added if it is a valid family name. It gets a
  // card of its own, and only when nothing was found.
  const typed = found.length === 0 ? validFamily(query) : undefined;

  function startOver() {
    setCount(PAGE);
    grid.current?.scrollTo({ top: 0 });
  }
  const chooseKind = (chosen: FontKind | null) => {
    setKind(chosen);
    startOver();
  };
  // While one family is being added all cards are off, but only its own says so.
  const card = (family: string, otherwise: Message) => {
    const state = adding === family ? fontMessages.adding : otherwise;
    return <FontCard key={family} family={family} state={t(state)} isOff={adding !== null} onPick={onPick} />;
  };

  // The empty element after the cards is there only while some are held back: with 130 found, the
  // count goes from 60 to 120 to 180, and then it is gone.
  return (
    <>
      <SearchField
        label={t(fontMessages.searchFonts)}
        placeholder={t(fontMessages.searchGoogleFonts, { count: GOOGLE_FONTS.length })}
        value={query}
        data-autofocus
        autoComplete="off"
        onChange={(text) => {
          onQuery(text);
          startOver();
        }}
        onKeyDown={(event) => {
          // Enter takes the first result, or else the typed name, and does nothing while another
          // family is being added.
          const first = found[0]?.family ?? typed;
          if (event.key === 'Enter' && first && adding === null) onPick(first);
        }}
      />
      <fieldset className="segp" aria-label={t(fontMessages.fontKind)}>
        {[null, ...FONT_KINDS].map((each) => (
          <button
            key={each}
            type="button"
            className={each === kind ? 'on' : undefined}
            aria-pressed={each === kind}
            onClick={() => chooseKind(each)}
          >
            {t(each ? KIND_NAMES[each] : fontMessages.fontsAll)}
          </button>
        ))}
      </fieldset>
      <div ref={grid} className="sv-font-cards">
        {found
          .slice(0, count)
          .map((font) =>
            card(font.family, familyNamed(fonts, font.family) ? fontMessages.added : KIND_NAMES[font.kind]),
          )}
        {typed && card(typed, fontMessages.addGoogle)}
        {count < found.length && <i ref={whenSeen(() => setCount(count + PAGE))} />}
      </div>
    </>
  );
}
