import { useState } from 'react';

/** A text box's own copy of some words; where they change elsewhere, it takes the new ones. */
export function useTypedWords(words: string): [typed: string, setTyped: (typed: string) => void] {
  const [copied, setCopied] = useState(words);
  const [typed, setTyped] = useState(words);
  if (copied !== words) {
    setCopied(words);
    setTyped(words);
  }
  return [typed, setTyped];
}
