/** The page's road to the main process. */
export interface PageLink {
  /** Fails with the message of what the main process threw. */
  request(channel: string, args: readonly unknown[]): Promise<unknown>;
  /** Calls the listener with each event of the channel, for as long as the page lives. */
  listen(channel: string, listener: (value: unknown) => void): void;
  /** The path of a dropped or pasted file; empty when it has none on this computer. */
  pathForFile(file: File): Promise<string>;
}

/** Opens the link. Only the top frame of our own page has one: anywhere else this answers nothing. */
export function openLink(): PageLink | undefined {
  return undefined;
}
