/*
 * Offers the ways to begin a clip: a large button that also marks the drop target, and the link
 * panel below it. Dropped and chosen files both go through open from useOpenVideo, whose isReading
 * swaps the button for a waiting notice and whose note becomes a toast. The link panel stays
 * usable meanwhile.
 */
import './open-panel.css';
import { useState } from 'react';
import { useToolsWhy } from '../frame/tools-wait.ts';
import { accentColour } from '../themes/appearance.ts';
import { AnimatedIcon } from '../widgets/animated-icon.tsx';
import { Toast } from '../widgets/toast.tsx';
import { uploadFileIcon } from '../widgets/upload-file-icon.ts';
import { commonMessages } from '../words/common-messages.ts';
import { GetHelp } from '../words/get-help.tsx';
import { useT } from '../words/use-t.ts';
import { LinkPanel } from './links/link-panel.tsx';
import { openPanelMessages } from './open-panel-messages.ts';
import { useFileDrop } from './use-file-drop.ts';
import { useOpenVideo } from './use-open-video.ts';

/** What a clip can begin with: a video file, dropped anywhere on the screen or chosen, or a link. */
export function OpenPanel() {
  const t = useT();
  const { open, isReading, note, clearNote } = useOpenVideo();
  const isOver = useFileDrop((files) => {
    // Files dropped while others are being read are ignored, so a drop can't start a second
    // reading.
    if (!isReading) void open(files);
  });
  // Worked out once on mounting, so the icon gets the same string on each render.
  const [colors] = useState(() => `primary:#e8e8ea,secondary:${accentColour()}`);
  // The button calls open without arguments to have the user asked for a file. Passing open itself
  // as the handler would hand it the click event in place of files.
  return (
    <div className="sv-open-panel">
      {isReading ? (
        <Reading />
      ) : (
        <button type="button" className={isOver ? 'drop on' : 'drop'} onClick={() => open()}>
          <AnimatedIcon icon={uploadFileIcon} size={32} colors={colors} hoverTarget=".drop" />
          <span>
            <b>{t(openPanelMessages.dropVideo)}</b>
            <span className="sv-note">{t(openPanelMessages.orChoose)}</span>
          </span>
        </button>
      )}
      <LinkPanel />
      {note && <Toast note={note} onDone={clearNote} />}
    </div>
  );
}

function Reading() {
  const t = useT();
  // The note appears only if there is something to tell about ffmpeg, with a way to get help if
  // that has stopped.
  const why = useToolsWhy(t, true, ['ffmpeg']);
  return (
    <div className="drop" role="status">
      <span className="sv-spinner" />
      <span>
        <b>{t(commonMessages.gettingVideoReady)}</b>
        {why && (
          <span className="sv-note">
            {why.text} {why.stopped && <GetHelp />}
          </span>
        )}
      </span>
    </div>
  );
}
