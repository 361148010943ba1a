const OWN_FILES = {
  'default-src': "'self'",
  'script-src': "'self' 'wasm-unsafe-eval'",
  // Components place and size what they draw with style attributes.
  'style-src': "'self' 'unsafe-inline'",
  'img-src': "'self' data: blob:",
  'media-src': "'self' blob:",
  'connect-src': "'self' data: blob:",
  'worker-src': "'self' blob:",
  'frame-src': "'none'",
  'object-src': "'none'",
  'base-uri': "'none'",
  'form-action': "'none'",
  'frame-ancestors': "'none'",
};

/** The page's content policy: its own files and what `more` adds, by directive. */
export function contentPolicy(more: Readonly<Record<string, string>>, linkHost: string): string {
  const directives: Record<string, string> = { ...OWN_FILES };
  for (const [directive, sources] of [...Object.entries(more), ['connect-src', `ws://${linkHost}`] as const]) {
    const own = directives[directive];
    directives[directive] = own && own !== "'none'" ? `${own} ${sources}` : sources;
  }
  return Object.entries(directives)
    .map((entry) => entry.join(' '))
    .join('; ');
}
