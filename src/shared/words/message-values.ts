import type { ElementFunction, Message, Values } from './message.ts';

/**
 * What a message is called with, read off its English text, so that a forgotten or misspelt value does not compile.
 * A message that is only known as `Message`, such as a filled one, takes any values.
 */
export type ValuesOf<M extends Message> = string extends M['en']
  ? [values?: Values]
  : M['en'] extends `${string}</${string}`
    ? [tagged: 'use rich()']
    : [Names<M['en']>] extends [never]
      ? [values?: Values]
      : [values: ValueMap<M['en']>];

export type RichValuesOf<M extends Message, Element> = ValueMap<M['en']> &
  Readonly<Record<Tags<M['en']>, ElementFunction<Element>>>;

type ValueMap<Text extends string> = Readonly<Record<Names<Text>, string | number>>;

type Tags<Text extends string> = Text extends `${string}</${infer Tag}>${infer Rest}` ? Tag | Tags<Rest> : never;

/** The arguments of a text, read from brace to brace; `Open` holds what is open around the place, innermost first. */
type Names<
  Text extends string,
  Open extends ('branches' | 'branch')[] = [],
> = Text extends `${infer Before}{${infer After}`
  ? Before extends `${string}}${string}`
    ? Close<Text, Open>
    : Open[0] extends 'branches'
      ? Names<After, ['branch', ...Open]>
      : Argument<After, Open>
  : never;

type Close<Text extends string, Open extends ('branches' | 'branch')[]> = Text extends `${string}}${infer After}`
  ? Open extends [unknown, ...infer Outer extends ('branches' | 'branch')[]]
    ? Names<After, Outer>
    : never
  : never;

type Argument<Text extends string, Open extends ('branches' | 'branch')[]> = Text extends `${infer Head}}${infer After}`
  ? Head extends `${infer Name}, ${'plural' | 'select'},${string}`
    ? Name | (Text extends `${string},${string},${infer Branches}` ? Names<Branches, ['branches', ...Open]> : never)
    : (Head extends `${infer Name},${string}` ? Name : Head) | Names<After, Open>
  : never;
