/** Characters that some system does not take in file names. */
export const FORBIDDEN_IN_NAMES = /[\p{Cc}<>:"/\\|?*]/gu;

/** Windows keeps some names for devices, whatever ending follows; an underscore makes them plain names. */
export function withoutDeviceName(name: string): string {
  return name.replace(/^(con|prn|aux|nul|com[1-9]|lpt[1-9])(?=\.|$)/i, '_$&');
}
