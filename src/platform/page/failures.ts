import type { ShellLink } from './link.ts';

/** Tells the main process of failures that nothing in the page handles, and of those given to `reportError`. */
export function reportFailures(link: ShellLink) {
  const report = (failure: unknown) => {
    const { name = 'Error', message = failure, stack = '', details } = Object(failure);
    const told = { name: String(name), message: String(message), stack: String(stack) };
    link.request('@failed', [typeof details === 'string' ? { ...told, details } : told]);
  };
  // Without an error it is only a remark of the browser.
  window.addEventListener('error', ({ error }) => error && report(error));
  window.addEventListener('unhandledrejection', ({ reason }) => report(reason));
}
