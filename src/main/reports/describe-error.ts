import { redactPaths } from '../../shared/redact-paths.ts';

const NESTED_MAX = 5;
const DEPTH_MAX = 4;

/** A failure in one line, with what caused it and without the names of files. */
export const describeError = (error: Error): string => describe(error, []);

function describe(value: unknown, above: readonly Error[]): string {
  if (above.length > DEPTH_MAX) return '…';
  if (!(value instanceof Error)) return shortenText(redactPaths(plainText(value)));
  if (above.includes(value)) return '…';
  const nested = (inner: unknown) => describe(inner, [...above, value]);
  const grouped = 'errors' in value && Array.isArray(value.errors) ? value.errors : [];
  const first = grouped.slice(0, NESTED_MAX).map(nested);
  const more = grouped.length > NESTED_MAX ? [`${grouped.length - NESTED_MAX} more`] : [];
  return [
    headOf(value),
    ...(first.length > 0 ? [`(errors: ${[...first, ...more].join('; ')})`] : []),
    ...(value.cause === undefined ? [] : [`(cause: ${nested(value.cause)})`]),
  ].join(' ');
}

function headOf(error: Error): string {
  const message = shortenText(withoutFiles(plainText(error.message ?? ''), error));
  const code = 'code' in error && typeof error.code === 'string' ? error.code : '';
  const head = `${error.name || 'Error'}${code && !message.includes(code) ? ` [${code}]` : ''}`;
  return message ? `${head}: ${message}` : head;
}

/** What an error says, without the files that it names. */
export function withoutFiles(text: string, error: unknown): string {
  const { path, dest } = Object(error) as { path?: unknown; dest?: unknown };
  const files = [path, dest].filter((file) => typeof file === 'string').filter(Boolean);
  return redactPaths(files.reduce((rest, file) => rest.replaceAll(file, '*'.repeat(file.length)), text));
}

/** A long text's two ends: what went wrong usually stands last. */
const shortenText = (text: string) => (text.length > 1000 ? `${text.slice(0, 200)} … ${text.slice(-800)}` : text);

/** Any value as text, whatever it holds. */
export function plainText(value: unknown): string {
  if (typeof value === 'string') return value;
  try {
    const json = JSON.stringify(value, (_key, inner) => (inner instanceof Error ? describeError(inner) : inner));
    if (json) return json;
  } catch {
    // A cycle, or a number too large for JSON.
  }
  try {
    return String(value);
  } catch {
    return '(unreadable)';
  }
}
