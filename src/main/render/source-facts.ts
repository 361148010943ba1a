import type { Project } from '../../shared/project/document.ts';
import type { SourceFacts } from '../../shared/render/source-facts.ts';
import { outputColours } from './output-colours.ts';
import { findReadAhead } from './read-ahead.ts';

/** Looks at the videos of an edit; `build` makes the graph that will read them. */
export async function sourceFacts(project: Project, build: (sources: SourceFacts) => unknown): Promise<SourceFacts> {
  const [colours, readAhead] = await Promise.all([outputColours(project), findReadAhead(build)]);
  return { colours, readAhead };
}
