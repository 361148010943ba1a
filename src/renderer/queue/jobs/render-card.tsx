import './render-card.css';
import type { QueueJob } from '../../../shared/queue/queue-document.ts';
import { formatClock, formatSeconds } from '../../frame/display-formats.ts';
import { useToolsStatus } from '../../stores/status-mirrors.ts';
import { Icon } from '../../widgets/icon.tsx';
import { ProgressBar } from '../../widgets/progress-bar.tsx';
import { useT } from '../../words/use-t.ts';
import { useLiveJob } from '../live-queue.tsx';
import { queueMessages } from '../queue-messages.ts';
import { useJobAccounts } from './destinations.ts';
import { JobAvatar } from './job-avatar.tsx';
import { JobName, Platforms, RowButton } from './job-parts.tsx';
import { preparingReason } from './preparing-reason.ts';

interface RenderCardProps {
  job: QueueJob;
  onOpen: () => void;
}

/** The job that is being rendered. Only what moves is drawn again with every step. */
export function RenderCard({ job, onOpen }: RenderCardProps) {
  const t = useT();
  const { streamer, platforms } = useJobAccounts(job);
  return (
    <li className="sv-card sv-render-card sv-job">
      <JobAvatar title={job.title} streamer={streamer} />
      <JobName
        job={job}
        streamer={streamer}
        about={formatClock(job.duration)}
        mark={streamer?.platform === 'twitch' && <Icon name="brand-twitch" />}
        onOpen={onOpen}
      />
      <Platforms platforms={platforms} />
      <Figures id={job.id} />
      <RowButton
        icon="q-x"
        label={t(queueMessages.cancelRender)}
        isDanger
        onClick={() => strovia.cancelRender(job.id)}
      />
      <Progress id={job.id} />
    </li>
  );
}

function Figures({ id }: { id: string }) {
  const t = useT();
  const { job } = useLiveJob(id);
  const remaining = job?.remaining ?? null;
  return (
    <dl>
      <div>
        <dt>{t(queueMessages.speed)}</dt>
        <dd>{job?.fps ? `${Math.round(job.fps)} fps` : '–'}</dd>
      </div>
      <div>
        <dt>{t(queueMessages.remaining)}</dt>
        <dd>{remaining === null ? '–' : formatSeconds(remaining, t)}</dd>
      </div>
    </dl>
  );
}

function Progress({ id }: { id: string }) {
  const t = useT();
  const { job, now } = useLiveJob(id);
  const tools = useToolsStatus(job?.stage === 'prepare');
  if (!job) return null;
  const reason = preparingReason(job, now, tools, t);
  return (
    <>
      <ProgressBar name={t(queueMessages.renderingNamed, { name: job.title })} percent={job.progress * 100} />
      {reason && (
        <p className="sv-note" role="status">
          {reason}
        </p>
      )}
    </>
  );
}
