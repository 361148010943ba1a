/** A question or message with buttons. The texts are the caller's. */
export interface MessageBox {
  readonly message: string;
  readonly detail?: string;
  /** From left to right. */
  readonly buttons: readonly string[];
  /** The button that Enter presses: the first one, unless said otherwise. */
  readonly defaultButton?: number;
  /** The button that Escape and closing stand for. Without one, only a click on a button answers. */
  readonly cancelButton?: number;
  readonly checkbox?: string;
}

export interface MessageAnswer {
  /** The place of the pressed button in `buttons`. */
  readonly button: number;
  readonly checked: boolean;
}
