export interface SupportReport {
  /** What the user quotes when asking for help: "SV-" and six characters. */
  readonly code: string;
  /** Three lines: the version, the machine, the install id. */
  readonly summary: string;
}
