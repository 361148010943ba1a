import type { Project } from './document.ts';
import type { TextItem } from './text-item.ts';

/** Whether a text is nothing but a lone "@name". */
export function isHandle(text: string): boolean {
  return /^@\S+$/.test(text.trim());
}

/** Of a template's texts, the one that a clip's note goes into. */
export function noteText<T extends Pick<TextItem, 'text' | 'fillsWithNote' | 'keepsOwnWords'>>(
  texts: readonly T[],
): T | undefined {
  return texts.find((text) => text.fillsWithNote) ?? texts.find((text) => !text.keepsOwnWords && !isHandle(text.text));
}

/** The text shows the note and keeps its own words under it. */
export function showingNote(text: TextItem, note: string): TextItem {
  return { ...text, text: note, wordsUnderNote: text.wordsUnderNote ?? text.text };
}

/** Gives the clip a note, shown by the texts that stand for it. Without one, they keep the words they have. */
export function withNote(project: Project, note: string | null): Project {
  const words = note?.trim();
  if (!words) return { ...project, note: null };
  const shown = (texts: TextItem[]) => texts.map((text) => (text.fillsWithNote ? showingNote(text, words) : text));
  const noted: Project = { ...project, note: words, texts: shown(project.texts) };
  if (!project.versions) return noted;
  const versions = Object.entries(project.versions).map(([key, version]) => [
    key,
    { ...version, texts: shown(version.texts) },
  ]);
  return { ...noted, versions: Object.fromEntries(versions) };
}
