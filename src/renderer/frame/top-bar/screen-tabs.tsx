/*
 * Draws the tabs as links and keeps a pill behind the lit one and a number on the queue tab. The
 * number is the sum of three counts taken from the clips, the queue and the clips on their way. It
 * goes to the badge directly and to the count hook as null while a source is missing. Both hooks
 * work on elements through refs, which are filled after the first render.
 */
import { useRef } from 'react';
import { clipsToFinish } from '../../../shared/clips/clip-order.ts';
import { useClips } from '../../stores/clips-mirror.ts';
import { byStatus, useQueueJobs } from '../../stores/queue-mirror.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { useClipsOnTheirWay } from '../alert-store.ts';
import { hashFor, type Screen } from '../routes/routes.ts';
import { ScreenLink } from '../routes/screen-link.tsx';
import { useCountPop } from './count-pop.ts';
import { useSlidingPill } from './sliding-pill.ts';
import { topBarMessages } from './top-bar-messages.ts';
import { lastVod, viewerTabHref } from './vod-place.ts';

/** The screens that have a tab, in its order. */
const TABS = ['viewer', 'editor', 'queue'] as const satisfies Screen[];

const ICONS = { viewer: 'ph-monitor-play', editor: 'ph-sliders-horizontal', queue: 'ph-list-bullets' } as const;

/** Nothing counts while it is not known. */
function useWaitingWork() {
  const queue = useQueueJobs();
  const clips = useClips();
  const onTheirWay = useClipsOnTheirWay();
  // Clips without a queue are still counted, as null is passed on to the sorting function.
  const toEdit = clips ? clipsToFinish(clips, queue, onTheirWay) : 0;
  const rendering = queue ? byStatus(queue, 'rendering').length : 0;
  // Clips on their way count as queued even while the queue is null: two of them then give 2, not
  // 0.
  const queued = onTheirWay.length + (queue ? byStatus(queue, 'waiting').length : 0);
  // A zero above may just mean missing data, so `known` needs both mirrors to have arrived.
  return { work: { toEdit, rendering, queued }, known: queue !== null && clips !== null };
}

export function ScreenTabs({ screen }: { screen: Screen }) {
  const t = useT();
  const { work, known } = useWaitingWork();
  const count = work.toEdit + work.rendering + work.queued;
  const nav = useRef<HTMLElement>(null);
  const pill = useRef<HTMLSpanElement>(null);
  const counter = useRef<HTMLSpanElement>(null);
  // The pill looks for direct `a` children of the nav with the class `on`, so the links must not
  // be wrapped in another element.
  useSlidingPill(nav, pill, screen);
  useCountPop(counter, known ? count : null);
  return (
    <nav ref={nav} aria-label={t(topBarMessages.primaryNavigation)}>
      <span ref={pill} className="nav-pill" aria-hidden />
      {TABS.map((tab) => {
        const label = t(topBarMessages[tab]);
        const name = tab === 'queue' ? t(topBarMessages.queueStatus, work) : label;
        return (
          <ScreenLink
            key={tab}
            to={tab}
            href={tab === 'viewer' ? viewerTabHref(screen === 'viewer', lastVod()) : hashFor(tab)}
            className={tab === screen ? 'on' : undefined}
            label={label}
            ariaLabel={name}
            title={name}
            current={tab === screen}
          >
            <Icon name={ICONS[tab]} />
            <span className="sv-word">{label}</span>
            {tab === 'queue' && (
              // The link's name tells the count in words.
              <span ref={counter} className={count ? 'nav-count busy' : 'nav-count'} data-count={count} />
            )}
          </ScreenLink>
        );
      })}
    </nav>
  );
}
