/*
 * Sets out the plain controls of the style sheet, such as buttons, switches, chips and fields, as
 * samples to look at. Their looks come from class names, so a renamed class in the sheet has to be
 * renamed here too. The segments and switches hold their own state, and the other buttons do
 * nothing when clicked. Since nothing is passed in, the same set can be drawn several times on a
 * page.
 */
import { useState } from 'react';

/**
 * One choice out of four, kept in the component itself. Two of these with different classes are
 * drawn below, and a pick in one leaves the other as it was.
 */
function Segments({ className }: { className: string }) {
  const [picked, pick] = useState('9:16');
  return (
    <div className={className}>
      {['9:16', '1:1', '4:5', '16:9'].map((aspect) => (
        <button type="button" key={aspect} className={picked === aspect ? 'on' : ''} onClick={() => pick(aspect)}>
          {aspect}
        </button>
      ))}
    </div>
  );
}

/**
 * Shows its state through `aria-checked`. `disabled` blocks the click, so such a switch keeps the
 * state that it started with.
 */
function Toggle({ start, disabled }: { start: boolean; disabled?: boolean }) {
  // `start` is read at the first render and ignored afterwards; the state then changes by clicks
  // alone.
  const [on, turn] = useState(start);
  return (
    <button
      type="button"
      role="switch"
      aria-checked={on}
      aria-label="Switch"
      className="toggle"
      disabled={disabled}
      onClick={() => turn(!on)}
    />
  );
}

export function Controls() {
  // The fields and checkboxes are uncontrolled: they take a default value at most and can be
  // edited without any state here. The progress bar is fixed at 42%, by the custom property
  // `--done`.
  return (
    <>
      <div className="line">
        <button type="button" className="btn sv-main">
          Render
        </button>
        <button type="button" className="btn">
          Add streamer
        </button>
        <button type="button" className="btn sv-quiet">
          Cancel
        </button>
        <button type="button" className="btn sv-danger">
          Delete
        </button>
        <button type="button" className="btn sv-main" disabled>
          Send
        </button>
        <button type="button" className="btn" disabled>
          Send
        </button>
      </div>
      <div className="line">
        <button type="button" className="btn sv-main sv-small">
          Clip
        </button>
        <button type="button" className="btn sv-small">
          Open folder
        </button>
        <button type="button" className="btn sv-large sv-main">
          Get started
        </button>
        <button type="button" className="btn sv-large">
          Skip
        </button>
      </div>
      <div className="line film">
        <button type="button" className="btn sv-glass">
          Mute
        </button>
        <button type="button" className="btn sv-main">
          Clip
        </button>
      </div>
      <div className="line">
        <Segments className="segp" />
        <Toggle start />
        <Toggle start={false} />
        <Toggle start disabled />
        <input type="checkbox" className="sv-check" defaultChecked aria-label="On" />
        <input type="checkbox" className="sv-check" aria-label="Off" />
      </div>
      <Segments className="seg" />
      <div className="line">
        <span className="sv-tag">Beta</span>
        <button type="button" className="sv-chip">
          30 s
        </button>
        <button type="button" className="sv-chip on">
          60 s
        </button>
        <span className="sv-spinner" />
        <kbd>Ctrl+Shift+Z</kbd>
      </div>
      <div className="sv-card" style={{ padding: 16, display: 'grid', gap: 12 }}>
        <h3>Where renders go</h3>
        <label className="sv-label" htmlFor="f">
          File name
        </label>
        <input className="sv-field" id="f" placeholder="Name of the clip" />
        <input className="sv-field" defaultValue="#12345" aria-invalid="true" aria-label="Colour" />
        <textarea className="sv-field" placeholder="What went wrong, or what would help?" aria-label="Message" />
        <p className="sv-note">Each account gets a version of its own, in its own folder.</p>
        <p className="sv-problem">Couldn't send this. Try again.</p>
        <div className="sv-bar" style={{ '--done': '42%' } as never} />
      </div>
    </>
  );
}
