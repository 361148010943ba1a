/*
 * Starts the interface: the remembered appearance is applied first, then recordings and the
 * page-wide watchers are started, and last the app is mounted inside its crash boundary. The
 * start-up calls come before the first render.
 */
import './themes/sheet/sheet.css';
import { createRoot } from 'react-dom/client';
import { App } from './app/app.tsx';
import { CrashBoundary } from './app/crash-boundary.tsx';
import { keepPlace } from './app/keep-place.ts';
import { startRecordings } from './stores/recordings.ts';
import { applyRememberedAppearance } from './themes/appearance.ts';
import { watchChoices } from './widgets/choice-motion.ts';
import { watchDoubleClicks } from './widgets/double-clicks.ts';
import { watchDrags } from './widgets/drag.ts';
import { watchHeldKeys } from './widgets/held-keys.ts';
import { watchPopovers } from './widgets/left-popovers.ts';
import { watchPresses } from './widgets/press-motion.ts';
import { watchScrollDirection } from './widgets/scroll-direction.ts';
import { watchStalls } from './widgets/stalls.ts';

applyRememberedAppearance();
// Not awaited, so the interface doesn't wait for it; a rejected start is logged and the rest goes
// on.
startRecordings().catch((error) => console.error('[recordings] not started', error));
watchStalls();
watchPresses();
watchChoices();
watchDoubleClicks();
watchPopovers();
watchDrags();
watchHeldKeys();
watchScrollDirection();
keepPlace();
// The interface has a drag and drop of its own; no picture, link or text of it leaves the window.
document.addEventListener('dragstart', (event) => event.preventDefault());

const root = document.getElementById('root');
// Without this element nothing can be mounted, so the start ends here with a message that names
// the cause.
if (!root) throw new Error('The page has no element #root');
createRoot(root).render(
  <CrashBoundary>
    <App />
  </CrashBoundary>,
);
