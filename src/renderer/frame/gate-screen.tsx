import './gate-screen.css';
import type { ReactNode } from 'react';
import logo from '../../../resources/icon.svg?inline';
import { TopBar } from './top-bar/top-bar.tsx';

interface GateScreenProps {
  title: string;
  /** At the right end of the bar. */
  actions?: ReactNode;
  children: ReactNode;
}

/** A screen between the start and the application, with one thing on it. */
export const GateScreen = ({ title, actions, children }: GateScreenProps) => (
  <>
    <TopBar>{actions}</TopBar>
    <main className="sv-gate">
      <div>
        <img src={logo} alt="" />
        <h1>{title}</h1>
        {children}
      </div>
    </main>
  </>
);
