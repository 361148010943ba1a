/** Filter graphs reach FFmpeg in a file, since command lines are too short for long edits. */

export type FilterScriptOption = '-filter_complex_script' | '-/filter_complex';

export const FILTER_SCRIPT_PROBE_ARGS = ['-hide_banner', '-/filter_complex'];

/** Newer releases read any option's value from a file; older ones say that they do not know this one. */
export function filterScriptOption(probeOutput: string): FilterScriptOption {
  return probeOutput.includes("Unrecognized option '/filter_complex'") ? '-filter_complex_script' : '-/filter_complex';
}

/** The list with the graph's file in place of the graph, and the text for that file. */
export function moveGraphToFile(args: readonly string[], file: string, option: FilterScriptOption) {
  const at = args.indexOf('-filter_complex');
  return { args: [...args.slice(0, at), option, file, ...args.slice(at + 2)], graph: args[at + 1] ?? '' };
}
