import type { Project } from '../../shared/project/document.ts';
import type { SourceFacts } from '../../shared/render/source-facts.ts';
import { findReadAhead } from './read-ahead.ts';
import { videoLooks } from './video-looks.ts';

/** Looks at the videos of an edit; `build` makes the graph that will read them. */
export async function sourceFacts(project: Project, build: (sources: SourceFacts) => unknown): Promise<SourceFacts> {
  const [looks, readAhead] = await Promise.all([videoLooks(project), findReadAhead(build)]);
  return { looks, readAhead };
}
