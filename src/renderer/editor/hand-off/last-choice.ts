const KEY = 'strovia.editor.renderGroups';

/** The account groups that the last render was for. */
export function lastChoice(): string[] {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(KEY) ?? '[]');
    return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [];
  } catch {
    return [];
  }
}

export function rememberChoice(groupIds: readonly string[]) {
  try {
    localStorage.setItem(KEY, JSON.stringify(groupIds));
  } catch {
    // Then the next render starts from an earlier choice.
  }
}
