/*
 * Sets out the widgets that need behaviour: dropdowns, sliders, menus, dialogs, a colour picker,
 * toasts and dragging. Each group keeps the state of its own samples. Many callbacks also write a
 * short line to one list, which hangs on the window so that tests can check what happened and in
 * what order. The wording of these lines is therefore part of what the tests rely on.
 */
import { useRef, useState } from 'react';
import { FeedbackButton } from '../frame/feedback/feedback-button.tsx';
import { AnimatedIcon } from '../widgets/animated-icon.tsx';
import { ColorPicker } from '../widgets/color-picker.tsx';
import { type ContextMenuItem, openContextMenu } from '../widgets/context-menu.tsx';
import { pressToDrag, useDropTarget } from '../widgets/drag.ts';
import { Dropdown } from '../widgets/dropdown.tsx';
import { Icon } from '../widgets/icon.tsx';
import { menuPoint } from '../widgets/menu-place.ts';
import { Modal } from '../widgets/modal.tsx';
import { RangeInput } from '../widgets/range-input.tsx';
import { Toast } from '../widgets/toast.tsx';
import { uploadFileIcon } from '../widgets/upload-file-icon.ts';

const ASPECTS = ['9:16', '1:1', '4:5', '16:9'].map((label) => ({ value: label, label }));
/**
 * Numbers as values, unlike the strings of the other lists, and a last entry without a `detail`,
 * so the dropdown is seen with both.
 */
const SOURCES = [
  { value: 1, label: 'Voice on this computer', detail: 'Nothing leaves it', icon: <Icon name="i-cpu" /> },
  { value: 2, label: "The video's own captions", detail: 'Ready at once', icon: <Icon name="i-track-captions" /> },
  { value: 3, label: 'None', icon: <Icon name="i-x" /> },
];
const FONTS = ['Anton', 'Bangers', 'Bebas Neue', 'Inter', 'Lobster', 'Montserrat', 'Oswald', 'Poppins', 'Rubik'].map(
  (label) => ({ value: label, label }),
);

/**
 * One array for the whole page, shared by all theme sections. It must be emptied in place and not
 * replaced, or the window would go on holding the old one.
 */
const heard: string[] = [];
/** What the page's tests read. */
Object.assign(window, { heard });
const hear = (what: string) => heard.push(what);

/**
 * Makes a menu entry whose id is also its label. `more` is spread last and wins over the defaults:
 * `Cut` with `enabled: false` ends up disabled, but keeps the default `run`.
 */
const item = (id: string, more: Partial<ContextMenuItem> = {}): ContextMenuItem => ({
  id,
  label: id,
  enabled: true,
  // Choosing Copy adds `menu Copy` to the list.
  run: () => hear(`menu ${id}`),
  ...more,
});
/**
 * Covers the kinds of entry side by side: enabled and disabled, with and without keys, the start
 * of a group, and a dangerous entry in both states.
 */
const ITEMS = [
  item('Cut', { keys: 'Ctrl+X', enabled: false }),
  item('Copy', { keys: 'Ctrl+C' }),
  item('Paste', { keys: 'Ctrl+V' }),
  item('Split here', { groupStart: true, keys: 'S' }),
  item('Remove', { danger: true, enabled: false }),
  item('Delete', { danger: true, keys: 'Del' }),
];

/**
 * Four dropdowns: a plain one, one that starts without a value, one with a search and an extra
 * entry, and a disabled one without options.
 */
function Dropdowns() {
  const [aspect, setAspect] = useState<string>('1:1');
  // Starts undefined, which matches none of the options, so nothing is chosen until the first
  // pick.
  const [source, setSource] = useState<number>();
  const [font, setFont] = useState('Inter');
  return (
    <div className="columns">
      <Dropdown
        label="Aspect"
        options={ASPECTS}
        value={aspect}
        onChange={(value) => {
          // Picking 4:5 is heard as `aspect 4:5`, before the state changes.
          hear(`aspect ${value}`);
          setAspect(value);
        }}
      />
      <Dropdown label="Captions" placeholder="Choose a source" options={SOURCES} value={source} onChange={setSource} />
      <Dropdown
        label="Font"
        search="Search fonts"
        more={{ label: 'Look on Google Fonts', onPick: (typed) => hear(`more "${typed}"`) }}
        triggerIcon={<Icon name="i-type" />}
        options={FONTS}
        value={font}
        onChange={setFont}
      />
      <Dropdown label="Template" placeholder="None yet" options={[]} value={null} onChange={hear} disabled />
    </div>
  );
}

/**
 * The volume is controlled and its number is printed beside it; the other two sliders keep their
 * own value from a default.
 */
function Sliders() {
  const [volume, setVolume] = useState(60);
  return (
    <div className="columns">
      <RangeInput
        aria-label="Volume"
        wheel={5}
        value={volume}
        onChange={(event) => setVolume(Number(event.target.value))}
      />
      <output>{volume}</output>
      <RangeInput aria-label="Zoom" min={0} max={1} step={0.01} defaultValue={0.25} />
      <RangeInput aria-label="Fade" defaultValue={40} disabled />
    </div>
  );
}

/**
 * Two things to drag and one box that takes just the first of them, so that both an accepted and a
 * refused drop can be tried.
 */
function Drags() {
  const box = useRef<HTMLDivElement>(null);
  const [near, setNear] = useState(false);
  useDropTarget(box, {
    // The answer tells whether the item may land here: true for `welcome`, false for `refused`.
    // The same test sets the mark on the box.
    over: ({ id }) => {
      setNear(id === 'welcome');
      return id === 'welcome';
    },
    // Takes the mark off again, or the box would still look ready after the item has moved away.
    leave: () => setNear(false),
    drop: ({ id }) => hear(`dropped ${id}`),
  });
  // The buttons report a click and the end of a drag in different words, `clicked welcome` against
  // `welcome landed` with the result, so a test can tell which of them a press became.
  return (
    <div className="line">
      {['welcome', 'refused'].map((id) => (
        <button
          type="button"
          key={id}
          className="btn grip"
          onClick={() => hear(`clicked ${id}`)}
          onPointerDown={(event) =>
            pressToDrag(event, { item: { kind: 'media', id }, onEnd: (landed) => hear(`${id} landed ${landed}`) })
          }
        >
          <Icon name="q-dots" />
          {id}
        </button>
      ))}
      <div ref={box} className="sv-inset drop-here" data-near={near ? '' : undefined}>
        <AnimatedIcon icon={uploadFileIcon} size={36} colors="primary:#e8e8ea" hoverTarget=".drop-here" />
        Drop here
      </div>
    </div>
  );
}

function Dialogs() {
  // One value holds both whether a dialog is open and which kind it is; undefined means closed, so
  // two can't be open at once.
  const [open, setOpen] = useState<'free' | 'required'>();
  // Shared by the dialog itself and both footer buttons. Cancel and Render thus leave the same
  // line in the list.
  const close = () => {
    hear('dialog closed');
    setOpen(undefined);
  };
  return (
    <>
      <button type="button" className="btn" onClick={() => setOpen('free')}>
        Dialog
      </button>
      <button type="button" className="btn" onClick={() => setOpen('required')}>
        Required dialog
      </button>
      {open && (
        <Modal
          title="Where should this clip go?"
          subtitle="Each account gets a version of its own."
          required={open === 'required'}
          onClose={close}
          footer={
            <>
              <button type="button" className="btn" onClick={close}>
                Cancel
              </button>
              <button type="button" className="btn sv-main" onClick={close}>
                Render
              </button>
            </>
          }
        >
          <div className="fields">
            <label className="sv-label" htmlFor="name">
              File name
            </label>
            <input id="name" className="sv-field" data-autofocus defaultValue="Best moment" />
            <Dropdown label="Folder" options={ASPECTS} value="9:16" onChange={(value) => hear(`folder ${value}`)} />
            <button
              type="button"
              className="btn sv-small"
              onClick={(event) =>
                openContextMenu({ at: menuPoint(event, event.currentTarget), from: event.currentTarget, items: ITEMS })
              }
            >
              More
            </button>
          </div>
        </Modal>
      )}
    </>
  );
}

/**
 * The toasts are drawn directly with fixed notes and an empty `onDone`. No state here removes
 * them, so they remain to be looked at.
 */
function Notes() {
  const [colour, setColour] = useState('#f472b6');
  const never = () => {};
  return (
    <>
      <div className="columns">
        <ColorPicker
          label="Fill"
          value={colour}
          onChange={(next, settled) => {
            // The flag separates values passed on the way from the final one, as in `passing
            // #ff0000` and `settled #ff0000`. Both go into the state, so the picker's value keeps
            // up during the change.
            hear(`${settled ? 'settled' : 'passing'} ${next}`);
            setColour(next);
          }}
        />
      </div>
      <div className="line">
        <Toast
          stays={null}
          onDone={never}
          note={{ key: 1, text: 'Clip removed', action: { label: 'Undo', icon: 'i-undo', run: never } }}
        />
        <Toast
          stays={null}
          onDone={never}
          note={{ key: 1, text: "Couldn't open this clip. The disk is full.", failed: true }}
        />
      </div>
    </>
  );
}

/**
 * Puts the groups together and adds a button whose menu opens by a click as well as by a right
 * click, with the same entries.
 */
export function Widgets() {
  const { current: items } = useRef(ITEMS);
  return (
    <>
      <Dropdowns />
      <Sliders />
      <div className="line">
        <button
          type="button"
          className="btn"
          aria-haspopup="menu"
          onClick={(event) =>
            openContextMenu({ at: menuPoint(event, event.currentTarget), from: event.currentTarget, items })
          }
          onContextMenu={(event) => {
            // Keeps the browser's own context menu from opening as well.
            event.preventDefault();
            // Here the place comes from the event alone, whereas the click above also passes the
            // button.
            openContextMenu({ at: menuPoint(event), from: event.currentTarget, items });
          }}
        >
          <Icon name="i-plus" />
          Menu
        </button>
        <Dialogs />
        <FeedbackButton screen="home" />
      </div>
      <Notes />
      <Drags />
    </>
  );
}
