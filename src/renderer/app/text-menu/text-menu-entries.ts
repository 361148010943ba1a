/** What a menu is about: a text box, or text selected on the page. */
export type TextTarget =
  { kind: 'box'; hasSelection: boolean; isEditable: boolean; hasText: boolean; isSecret: boolean } | { kind: 'page' };

export interface TextMenuEntry {
  id: 'cut' | 'copy' | 'paste' | 'selectAll';
  key: string;
  enabled: boolean;
}

/** A password can be pasted but not taken out. */
export function textMenuEntries(target: TextTarget, canPaste: boolean): TextMenuEntry[] {
  if (target.kind === 'page') return [{ id: 'copy', key: 'Ctrl+C', enabled: true }];
  const { hasSelection, isEditable, hasText, isSecret } = target;
  const canCopy = hasSelection && !isSecret;
  return [
    { id: 'cut', key: 'Ctrl+X', enabled: canCopy && isEditable },
    { id: 'copy', key: 'Ctrl+C', enabled: canCopy },
    { id: 'paste', key: 'Ctrl+V', enabled: isEditable && canPaste },
    { id: 'selectAll', key: 'Ctrl+A', enabled: hasText },
  ];
}
