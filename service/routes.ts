type Answer = (request: Request, ...parts: string[]) => Response | Promise<Response>;

/**
 * Answers by method and path: "POST /v1/feedback". A part in braces stands for any text, which the answer is given:
 * "GET /v1/jobs/{id}/moments".
 */
export type Routes = Readonly<Record<string, Answer>>;

const isOpen = (part: string | undefined) => part?.startsWith('{') ?? false;

export function routeFor(routes: Routes, request: Request): (() => ReturnType<Answer>) | undefined {
  const { pathname } = new URL(request.url);
  const exact = routes[`${request.method} ${pathname}`];
  if (exact) return () => exact(request);
  const asked = pathname.split('/');
  for (const [route, answer] of Object.entries(routes)) {
    const [method, path = ''] = route.split(' ');
    const parts = path.split('/');
    if (method !== request.method || parts.length !== asked.length) continue;
    if (!parts.every((part, at) => part === asked[at] || (isOpen(part) && asked[at] !== ''))) continue;
    return () => answer(request, ...asked.filter((_, at) => isOpen(parts[at])));
  }
  return undefined;
}
