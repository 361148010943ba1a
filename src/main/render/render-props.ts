import { captionsWrittenIn } from '../../shared/captions/caption-languages.ts';
import type { Project } from '../../shared/project/document.ts';
import { sortedClips } from '../../shared/project/queries.ts';
import type { QueueDocument } from '../../shared/queue/queue-document.ts';
import { outputFps } from '../../shared/render/output.ts';
import type { UsageProps } from '../reports/usage-props.ts';

/** What usage events tell of an edit that is rendered. */
export function renderUsageProps(project: Project, drawnCount: number): UsageProps {
  const { captions, video, overlays, settings } = project;
  const [first] = sortedClips(project);
  const source = project.media.find(({ id }) => id === first?.mediaId);
  return {
    captionCount: captions.length,
    ...(captions.length > 0 ? { captionLanguage: captionsWrittenIn(project) ?? 'unknown' } : {}),
    drawnCount,
    clipCount: video.length,
    layerCount: overlays.length,
    aspect: settings.aspect,
    outputFps: outputFps(project),
    ...(source?.width ? { sourceWidth: source.width, sourceHeight: source.height } : {}),
    ...(source?.fps ? { sourceFps: Math.round(source.fps * 100) / 100 } : {}),
  };
}

/** What a new job finds in the queue. */
export function queuePositionProps({ jobs }: QueueDocument, projectId: string): UsageProps {
  const ahead = jobs.filter(({ status }) => status === 'waiting' || status === 'rendering');
  return { jobsAhead: ahead.length, alreadyQueued: ahead.some(({ project }) => project.id === projectId) };
}
