export interface FileFilter {
  readonly name: string;
  /** Without dots; "*" stands for every file. */
  readonly extensions: readonly string[];
}

/** What to ask the user for. */
export interface FileRequest {
  readonly pick: 'file' | 'files' | 'folder';
  readonly title?: string;
  /** A file or folder to start at. */
  readonly startAt?: string;
  readonly buttonLabel?: string;
  readonly filters?: readonly FileFilter[];
}

/** What a browser can ask for too. */
export interface FilesRequest extends FileRequest {
  readonly pick: 'file' | 'files';
}

/** Nothing on this computer can ask for a folder. */
export class NoFolderDialogError extends Error {}

/** Linux choosers tell capitals from small letters: mp4 is *.[mM][pP]4. */
export const globOf = (extension: string) =>
  extension === '*'
    ? '*'
    : `*.${extension.replace(/[a-z]/gi, (letter) => `[${letter.toLowerCase()}${letter.toUpperCase()}]`)}`;
