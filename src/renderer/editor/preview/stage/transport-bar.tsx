/*
 * Shows the clock, play button, volume, zoom, phone overlay and fullscreen controls in one row.
 * Zoom and fullscreen go back to the parent through callbacks, the overlay choice is written to
 * the settings, and playing goes through the editor's commands. The volume sends its level
 * straight to the engine's sound and leaves the project alone.
 */
import './transport-bar.css';
import { useEffect, useState } from 'react';
import { projectLength } from '../../../../shared/project/queries.ts';
import { PREVIEW_OVERLAYS } from '../../../../shared/settings/overlay-look.ts';
import { formatTime } from '../../../frame/display-formats.ts';
import { useKeyHints } from '../../../frame/keymap.ts';
import { OverlaySwitch } from '../../../phone/overlay-switch.tsx';
import { useSettings } from '../../../stores/settings-store.ts';
import { Dropdown } from '../../../widgets/dropdown.tsx';
import { Icon } from '../../../widgets/icon.tsx';
import { RangeInput } from '../../../widgets/range-input.tsx';
import { setLevel, useLevel } from '../../../widgets/volume-level.ts';
import { useWheelSlider } from '../../../widgets/wheel-slider.ts';
import { VOLUME_STEP_PERCENT } from '../../../widgets/wheel-volume.ts';
import { useT } from '../../../words/use-t.ts';
import { perform } from '../../commands/perform.ts';
import { useEditor, useEditorState, useProject } from '../../controller/editor-context.ts';
import { editorMessages } from '../../words/editor-messages.ts';
import { useEngine } from '../engine.ts';
import { previewMessages } from '../preview-messages.ts';
import { ZOOMS, type Zoom } from './zoom.ts';

interface TransportBarProps {
  zoom: Zoom;
  onZoom: (zoom: Zoom) => void;
  onFullscreen: () => void;
}

/** The controls under the stage. */
export function TransportBar({ zoom, onZoom, onFullscreen }: TransportBarProps) {
  const t = useT();
  const [settings, updateSettings] = useSettings();
  const zooms = ZOOMS.map((value) => ({ value, label: value === 'fit' ? t(editorMessages.fit) : `${value}%` }));
  return (
    <div className="sv-transport">
      <Clock />
      <PlayButton />
      <Volume />
      <Dropdown label={t(previewMessages.previewZoom)} options={zooms} value={zoom} onChange={onZoom} />
      <OverlaySwitch
        value={settings?.previewOverlay ?? 'off'}
        choices={PREVIEW_OVERLAYS}
        onChange={(previewOverlay) => updateSettings({ previewOverlay })}
      />
      <button
        type="button"
        className="btn sv-quiet sv-icon sv-small"
        aria-label={t(previewMessages.fullscreenPreview)}
        title={t(previewMessages.fullscreen)}
        onClick={onFullscreen}
      >
        <Icon name="i-fullscreen" />
      </button>
    </div>
  );
}

function Clock() {
  // The text is made inside the selector, so times that read the same select equal values.
  const time = useEditorState((state) => formatTime(state.time));
  const length = projectLength(useProject());
  return (
    <span className="sv-clock">
      <b>{time}</b> / {formatTime(length)}
    </span>
  );
}

function PlayButton() {
  const t = useT();
  const editor = useEditor();
  const key = useKeyHints()('playPause');
  const playing = useEditorState((state) => state.playing);
  // An edit of length 0 has nothing to play, which disables the button.
  const isEmpty = projectLength(useProject()) === 0;
  const label = t(playing ? previewMessages.pause : previewMessages.play);
  return (
    <button
      type="button"
      className="btn sv-main sv-icon"
      aria-label={label}
      title={key ? t(playing ? previewMessages.pauseKey : previewMessages.playKey, { key }) : label}
      disabled={isEmpty}
      onClick={() => perform(editor, 'playPause')}
    >
      <Icon name={playing ? 'i-pause' : 'i-play'} />
    </button>
  );
}

/** The listener's own volume, which renders know nothing of. Muting is for this preview alone. */
function Volume() {
  const t = useT();
  const { sound } = useEngine();
  const level = useLevel();
  const [isMuted, setIsMuted] = useState(false);
  // The elements are kept in state and not in refs: both are null in the first render, and setting
  // them renders again, which hands the mounted elements to useWheelSlider.
  const [button, setButton] = useState<HTMLButtonElement | null>(null);
  const [slider, setSlider] = useState<HTMLInputElement | null>(null);
  useWheelSlider(button, VOLUME_STEP_PERCENT, slider);
  // Muting sends 0 but leaves the level as it is, so unmuting brings back the former volume and
  // the slider doesn't jump. The effect runs again whenever the mute, the level or the engine's
  // sound changes.
  useEffect(() => sound.listen(isMuted ? 0 : level), [sound, isMuted, level]);
  const label = t(isMuted ? previewMessages.unmute : editorMessages.mute);
  return (
    <div className="sv-transport-volume">
      <button
        ref={setButton}
        type="button"
        className="btn sv-quiet sv-icon sv-small"
        aria-label={label}
        title={label}
        onClick={() => setIsMuted(!isMuted)}
      >
        <Icon name={isMuted ? 'i-vol-off' : 'i-vol'} />
      </button>
      <RangeInput
        ref={setSlider}
        wheel={VOLUME_STEP_PERCENT}
        value={Math.round(level * 100)}
        aria-label={t(previewMessages.playbackVolume)}
        onChange={(event) => {
          // Moving the slider ends muting, or else the new level would stay unheard. The slider
          // counts in percent and the level in shares: 29 is stored as 0.29, and since 0.29 * 100
          // comes out slightly below 29, the value shown is rounded.
          setIsMuted(false);
          setLevel(Number(event.target.value) / 100);
        }}
      />
    </div>
  );
}
