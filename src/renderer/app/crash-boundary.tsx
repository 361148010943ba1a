import './crash-boundary.css';
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { hashFor } from '../frame/routes/routes.ts';
import { GetHelp } from '../words/get-help.tsx';
import { useT } from '../words/use-t.ts';
import { crashMessages } from './crash-messages.ts';

/** A failure while anything is drawn takes the whole interface down: what is left of it could not be trusted. */
export class CrashBoundary extends Component<{ children: ReactNode }, { crashed: boolean }> {
  override state = { crashed: false };

  static getDerivedStateFromError = () => ({ crashed: true });

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    const failure = error instanceof Error ? error : new Error(String(error));
    reportError(Object.assign(failure, { details: componentStack }));
  }

  override render() {
    return this.state.crashed ? <CrashScreen /> : this.props.children;
  }
}

function CrashScreen() {
  const t = useT();
  const reload = () => {
    location.hash = hashFor('home');
    location.reload();
  };
  return (
    <main role="alert" className="sv-crash">
      <p>{t(crashMessages.somethingWrong)}</p>
      <button type="button" className="btn sv-main sv-small" onClick={reload}>
        {t(crashMessages.reload)}
      </button>
      <GetHelp />
    </main>
  );
}
