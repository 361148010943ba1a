import type { SchemeHandler, Shell } from '../../platform/shell.ts';

const playlists = new Map<string, SchemeHandler>();

/** Lets the page play `strovia-hls:` addresses; whoever has streams answers for a host of its own. */
export const registerHlsProtocol = (shell: Pick<Shell, 'handleScheme'>) => shell.handleScheme('hls', serveHls);

export const answerHls = (host: string, handler: SchemeHandler) => {
  playlists.set(host, handler);
};

const serveHls: SchemeHandler = (request) =>
  playlists.get(new URL(request.url).host)?.(request) ?? new Response(null, { status: 404 });
