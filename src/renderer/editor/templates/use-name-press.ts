import { useCallback, useEffect, useRef } from 'react';
import type { Template } from '../../../shared/templates/template.ts';
import { useEditor } from '../controller/editor-context.ts';

const DOUBLE_PRESS_MS = 300;

/**
 * Applies the template whose name is pressed. Where that would replace a design or ask about facecams, it first waits
 * for a second press, which renames the template instead and comes as null.
 */
export function useNamePress(): (template: Template | null) => void {
  const editor = useEditor();
  const waiting = useRef<{ timer: number; template: Template }>(undefined);
  const take = useCallback(() => {
    const template = waiting.current?.template;
    clearTimeout(waiting.current?.timer);
    waiting.current = undefined;
    return template;
  }, []);
  const apply = useCallback(() => {
    const template = take();
    if (template) void editor.applyTemplate(template);
  }, [editor, take]);
  // A press just before the panel goes away counts all the same.
  useEffect(() => apply, [apply]);
  return useCallback(
    (template) => {
      take();
      if (template && (editor.now().design || editor.removesFacecams(template)))
        waiting.current = { template, timer: window.setTimeout(apply, DOUBLE_PRESS_MS) };
      else if (template) void editor.applyTemplate(template);
    },
    [editor, apply, take],
  );
}
