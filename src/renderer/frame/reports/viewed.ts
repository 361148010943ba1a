import { useEffect } from 'react';
import type { ViewScreen } from '../../../shared/reports/screens.ts';
import { showView } from '../../stores/recordings.ts';

/** Tells what the window shows; `vod` for a Viewer with a VOD in it. */
export function Viewed({ view, vod = false }: { view: ViewScreen; vod?: boolean }) {
  useEffect(() => showView(view, vod), [view, vod]);
  return null;
}
