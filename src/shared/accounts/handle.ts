export const normalizeHandle = (text: string) => text.trim().replace(/^@+/, '');
