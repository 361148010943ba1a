import type { Project } from '../project/document.ts';
import { patched } from '../project/kept.ts';
import { withNote } from '../project/note.ts';
import type { TextItem } from '../project/text-item.ts';

/** Changes a text. One text at most shows the clip's note, and what is typed into that one becomes the note. */
export function updateText(project: Project, id: string, patch: Partial<TextItem>): Project {
  const marked = patch.fillsWithNote ? markNoteText(project, id) : project;
  const showsNote = marked.texts.some((text) => text.id === id && (patch.fillsWithNote ?? text.fillsWithNote));
  const noted = patch.text !== undefined && showsNote ? withNote(marked, patch.text) : marked;
  return { ...noted, texts: noted.texts.map((text) => (text.id === id ? { ...text, ...patch } : text)) };
}

function markNoteText(project: Project, id: string): Project {
  return { ...project, texts: project.texts.map((text) => patched(text, { fillsWithNote: text.id === id })) };
}
