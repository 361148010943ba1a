/** In pixels. Measuring each text would take longer than this is worth. */
const PER_CHARACTER = 6.4;
const AROUND_CHIP = 18;
const AROUND_ALL = 16;
const BETWEEN = 7;

interface SuggestionWords {
  label: string;
  use: string;
  ignore: string;
}

/** What a suggested facecam's block has room for: first of all its use, and only then what it is. */
export function suggestionRoom(width: number, { label, use, ignore }: SuggestionWords) {
  const chip = (text: string) => text.length * PER_CHARACTER + AROUND_CHIP;
  const forUse = AROUND_ALL + chip(use);
  const forBoth = forUse + BETWEEN + chip(ignore);
  const forAll = forBoth + BETWEEN + label.length * PER_CHARACTER;
  return { use: width >= forUse, ignore: width >= forBoth, label: width >= forAll };
}
