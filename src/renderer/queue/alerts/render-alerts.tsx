import './render-alerts.css';
import { useClock } from '../../frame/use-clock.ts';
import { useQueue } from '../../stores/queue-mirror.ts';
import { AlertCard } from './alert-card.tsx';
import { type RenderAlert, useRenderAlerts } from './alert-store.ts';

/** Stands once beside every screen. */
export function RenderAlerts() {
  const alerts = useRenderAlerts();
  return alerts.length > 0 ? <Stack alerts={alerts} /> : null;
}

function Stack({ alerts }: { alerts: readonly RenderAlert[] }) {
  const queue = useQueue();
  const now = useClock(1000);
  return (
    <div className="sv-render-alerts">
      {alerts.map((alert) => (
        <AlertCard key={alert.id} alert={alert} queue={queue} now={now} />
      ))}
    </div>
  );
}
