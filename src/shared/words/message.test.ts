import fc from 'fast-check';
import { describe, expect, it } from 'vitest';
import { LANGUAGES } from './language.ts';
import { defineMessages, fill, formatMessage, formatParts, quote } from './message.ts';
import { translator } from './translator.ts';

const alike = <const Text extends string>(text: Text) => ({
  en: text,
  es: text,
  'pt-BR': text,
  tr: text,
  de: text,
  fr: text,
});

const messages = defineMessages({
  find: { ...alike('Find {name}'), fr: "Retrouver l'ami {name}" },
  clips: alike('{count, plural, one {# clip} other {# clips}}'),
  seconds: alike('{seconds, number, ::.0} s'),
  downloading: { ...alike('Downloading <b>{percent}%</b>'), tr: 'İndiriliyor <b>%{percent}</b>' },
});

describe('formatting', () => {
  it('counts and writes numbers as each language does', () => {
    const none = LANGUAGES.map((language) => translator(language)(messages.clips, { count: 0 }));
    expect(none).toEqual(['0 clips', '0 clips', '0 clip', '0 clips', '0 clips', '0 clip']);
    expect(translator('en')(messages.seconds, { seconds: 2 })).toBe('2.0 s');
    expect(translator('de')(messages.seconds, { seconds: 2 })).toBe('2,0 s');
  });

  it('hands tagged text to the element function and keeps the rest as it stands', () => {
    const b = (content: unknown[]) => ({ bold: content.join('') });
    expect(formatParts(messages.downloading, 'tr', { percent: 42, b })).toEqual(['İndiriliyor ', { bold: '%42' }]);
    expect(formatParts(messages.find, 'en', { name: 'Ann' })).toEqual(['Find Ann']);
  });
});

describe('fill', () => {
  it('shows a name of any characters exactly, however often it is filled again', () => {
    const name = fc.string({ unit: fc.constantFrom("'", '{', '}', '<', '>', '#', 'a', ' ', '</b>') });
    fc.assert(
      fc.property(name, (text) => {
        expect(formatMessage(alike(quote(text)), 'en')).toBe(text);
        const filled = fill(fill(messages.find, { name: text }), { name: 'nobody' });
        expect(formatMessage(filled, 'en')).toBe(`Find ${text}`);
        expect(formatMessage(filled, 'fr')).toBe(`Retrouver l'ami ${text}`);
      }),
      { examples: [['Ann >>'], ["'{'"]] },
    );
  });
});
