type Answer = (request: Request, ...parts: string[]) => Response | Promise<Response>;

/**
 * Answers by method and path: "POST /v1/feedback". A part in braces stands for any text, which the answer is given:
 * "GET /v1/jobs/{id}/moments".
 */
export type Routes = Readonly<Record<string, Answer>>;

const isOpen = (part: string | undefined) => part?.startsWith('{') ?? false;

/** What answers a request for "GET /v1/jobs/7/moments". */
export function routeFor(routes: Routes, asked: string): ((request: Request) => ReturnType<Answer>) | undefined {
  if (routes[asked]) return routes[asked];
  const wanted = asked.split('/');
  for (const [route, answer] of Object.entries(routes)) {
    const parts = route.split('/');
    if (parts.length !== wanted.length) continue;
    if (!parts.every((part, at) => part === wanted[at] || (isOpen(part) && wanted[at] !== ''))) continue;
    return (request) => answer(request, ...wanted.filter((_, at) => isOpen(parts[at])));
  }
  return undefined;
}
