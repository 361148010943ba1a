import './render-alerts.css';
import { type RenderAlert, useRenderAlerts } from '../../frame/alert-store.ts';
import { useClock } from '../../frame/use-clock.ts';
import { useQueue } from '../../stores/queue-mirror.ts';
import { AlertCard } from './alert-card.tsx';

/** Stands once beside every screen. */
export function RenderAlerts() {
  const alerts = useRenderAlerts();
  return alerts.length > 0 ? <Stack alerts={alerts} /> : null;
}

function Stack({ alerts }: { alerts: readonly RenderAlert[] }) {
  const queue = useQueue();
  const now = useClock(1000);
  return (
    <div ref={tellHeight} className="sv-render-alerts">
      {alerts.map((alert) => (
        <AlertCard key={alert.id} alert={alert} queue={queue} now={now} />
      ))}
    </div>
  );
}

/** Screens that have something to press below the cards make room by this height. */
function tellHeight(stack: HTMLElement | null) {
  if (!stack) return undefined;
  const { style } = document.documentElement;
  const size = new ResizeObserver(() => style.setProperty('--render-alerts', `${stack.offsetHeight}px`));
  size.observe(stack);
  return () => {
    size.disconnect();
    style.removeProperty('--render-alerts');
  };
}
