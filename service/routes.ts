type Answer = (request: Request) => Response | Promise<Response>;

/** Answers by method and path: "POST /v1/feedback". A path that ends in a slash answers everything below it too. */
export type Routes = Readonly<Record<string, Answer>>;

export function routeFor(routes: Routes, { method, url }: Request): Answer | undefined {
  const { pathname } = new URL(url);
  const above = pathname.slice(0, pathname.lastIndexOf('/') + 1);
  return routes[`${method} ${pathname}`] ?? routes[`${method} ${above}`];
}
