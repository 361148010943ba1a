import type { z } from 'zod';

// biome-ignore lint/suspicious/noExplicitAny: stands for every signature, whatever its parameters.
export type Call = (...args: any[]) => unknown;

/** A check for each parameter; what it makes of a value is what the handler gets. */
type Checks<Values extends readonly unknown[]> = { readonly [Place in keyof Values]-?: z.ZodType<Values[Place]> };

interface RequestOptions<Signature extends Call> {
  /** Whether the request may be made before the user has signed in, for these arguments. */
  readonly beforeSignIn?: true | ((args: readonly unknown[]) => boolean);
  /** The answer for arguments that fail their check. Without one, the request fails with the check's message. */
  readonly otherwise?: ReturnType<Signature> | undefined;
  /** A check across the arguments, after each has passed its own. */
  readonly valid?: (...args: Parameters<Signature>) => boolean;
}

/** What the page may ask of the main process. */
export interface RequestChannel<Signature extends Call = Call> extends RequestOptions<Signature> {
  readonly channel: string;
  readonly checks: Checks<Parameters<Signature>>;
  /** Never there: it carries the signature for the types below. */
  readonly signature?: Signature;
}

export const request = <Signature extends Call>(
  channel: string,
  checks: Checks<Parameters<Signature>>,
  options: RequestOptions<Signature> = {},
): RequestChannel<Signature> => ({ channel, checks, ...options });

/** What the main process tells the page, with at most one value. */
interface EventChannel<Value = unknown> {
  readonly channel: string;
  /** The bridge's method by which the page subscribes. */
  readonly method: string;
  readonly value?: Value;
}

export const event =
  <Value = void>() =>
  <const Method extends string>(
    channel: string,
    method: Method,
  ): EventChannel<Value> & { readonly method: Method } => ({
    channel,
    method,
  });

export type SignatureOf<Channel> = Channel extends RequestChannel<infer Signature> ? Signature : never;
export type ValueOf<Channel> = Channel extends EventChannel<infer Value> ? Value : never;

/** The channels by their bridge methods: all that the page's side needs to know of the table. */
export interface ChannelNames {
  readonly requests: Readonly<Record<string, string>>;
  readonly events: Readonly<Record<string, string>>;
}
