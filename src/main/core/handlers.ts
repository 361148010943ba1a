import type { RequestKey, Signature } from '../../bridge/channels.ts';
import type { AppWindow } from '../../platform/app-window.ts';

/** Every parameter is there, an absent one as undefined. Boxed, because `-?` would take the undefined away too. */
type Boxed<Values extends readonly unknown[]> = { [Place in keyof Values]-?: { value: Values[Place] } };
type Filled<Boxes extends readonly unknown[]> = {
  [Place in keyof Boxes]: Boxes[Place] extends { value: infer Value } ? Value : never;
};

type Handler<Call extends (...args: never[]) => unknown> = (
  ...args: [...Filled<Boxed<Parameters<Call>>>, window: AppWindow]
) => ReturnType<Call> | Promise<ReturnType<Call>>;

/**
 * What a subsystem answers, by the keys of the channel table:
 * `export const clipHandlers: Handlers<keyof typeof clipRequests> = { ... }`.
 * The arguments have passed the table's checks, the asking page's window follows them, and the user is signed in
 * where the table asks for it.
 */
export type Handlers<Key extends RequestKey = RequestKey> = { readonly [Each in Key]: Handler<Signature<Each>> };
