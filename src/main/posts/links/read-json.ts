/** What lies at a path in an answer of unknown shape; undefined as soon as the path breaks off. */
export function reach(value: unknown, ...path: (string | number)[]): unknown {
  return path.reduce<unknown>(
    (inner, key) =>
      typeof inner === 'object' && inner !== null && Object.hasOwn(inner, key)
        ? (inner as Record<string | number, unknown>)[key]
        : undefined,
    value,
  );
}

export const textAt = (value: unknown, ...path: (string | number)[]): string => {
  const found = reach(value, ...path);
  return typeof found === 'string' ? found : '';
};

export const listAt = (value: unknown, ...path: (string | number)[]): unknown[] => {
  const found = reach(value, ...path);
  return Array.isArray(found) ? found : [];
};

export function parseJson(text: string | undefined): unknown {
  try {
    return JSON.parse(text ?? '');
  } catch {
    return undefined;
  }
}

/** A whole number, also when it is written as a text. */
export function countOrNothing(value: unknown): number | undefined {
  const count = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value;
  return typeof count === 'number' && Number.isSafeInteger(count) && count >= 0 ? count : undefined;
}

/** The JSON in the page's script element of that id. */
export function scriptJsonById(page: string, id: string): unknown {
  const [, json] = new RegExp(`<script\\b[^>]*\\bid="${id}"[^>]*>([\\s\\S]*?)</script>`).exec(page) ?? [];
  return parseJson(json);
}

/** The object that a script of the page gives to a variable. */
export function scriptVarObject(page: string, name: string): unknown {
  const start = new RegExp(`\\bvar\\s+${name}\\s*=\\s*(?=\\{)`).exec(page);
  if (!start) return undefined;
  const from = start.index + start[0].length;
  let depth = 0;
  for (const { 0: token, index } of page.slice(from).matchAll(/"(?:[^"\\]|\\.)*"|[{}]/g)) {
    if (token === '{') depth += 1;
    if (token === '}') depth -= 1;
    if (depth === 0) return parseJson(page.slice(from, from + index + 1));
  }
  return undefined;
}
