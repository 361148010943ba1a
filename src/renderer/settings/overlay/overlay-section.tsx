import './overlay-section.css';
import { useContext, useState } from 'react';
import { cutText } from '../../../shared/cut-text.ts';
import { POST_SITE_NAMES, type PostSite } from '../../../shared/links/post-link.ts';
import type { AppSettings } from '../../../shared/settings/app-settings.ts';
import type { OverlayDetails } from '../../../shared/settings/overlay-details.ts';
import { OVERLAY_APPS, type OverlayLook } from '../../../shared/settings/overlay-look.ts';
import { phoneSwitchMessages } from '../../phone/phone-switch-messages.ts';
import { idleSettings } from '../../phone/scene/shown-details.ts';
import type { updateSettings } from '../../stores/settings-store.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { Field } from '../rows/field.tsx';
import { Section } from '../rows/section.tsx';
import { ToggleRow } from '../rows/toggle-row.tsx';
import { overlaySearchNames as names } from '../search/overlay-search-names-messages.ts';
import { SettingsSearchContext } from '../search/settings-search.ts';
import { ChoiceField } from './choice-field.tsx';
import { CountField } from './count-field.tsx';
import { OverlayLinkDialog } from './link-dialog.tsx';
import { overlayMessages } from './overlay-messages.ts';
import { OverlayPreviewPhone } from './overlay-preview-phone.tsx';
import { PartChips } from './part-chips.tsx';
import { PictureField } from './picture-field.tsx';
import { TextField } from './text-field.tsx';

interface PreviewOverlaySectionProps {
  settings: AppSettings;
  update: typeof updateSettings;
}

/** The post that the phone around the preview shows, beside the phone itself. */
export function PreviewOverlaySection({ settings, update }: PreviewOverlaySectionProps) {
  const t = useT();
  const { overlayLook: look, overlayDetails: details } = settings;
  const [filledFrom, setFilledFrom] = useState<PostSite>();
  const changeLook = (change: Partial<OverlayLook>) =>
    update(({ overlayLook }) => ({ overlayLook: { ...overlayLook, ...change } }));
  const saveDetails = (change: Partial<OverlayDetails>) =>
    update(({ overlayDetails }) => ({ overlayDetails: { ...overlayDetails, ...change } }));
  const changeDetails = (change: Partial<OverlayDetails>) => {
    setFilledFrom(undefined);
    void saveDetails(change);
  };
  return (
    <Section id="preview-overlay" icon="ph-device-mobile" title={t(overlayMessages.title)} also={names.previewOverlay}>
      <p className="sv-note">{t(overlayMessages.detail)}</p>
      <div className="sv-overlay-section">
        <div className="sv-overlay-fields">
          <LinkRow
            filledFrom={filledFrom}
            onFilled={async (filled, site) => setFilledFrom((await saveDetails(filled)) ? site : undefined)}
          />
          <LookRows look={look} onChange={changeLook} />
          <PostRows look={look} details={details} onChange={changeDetails} />
          <MoreRows look={look} details={details} onChange={changeDetails} onLook={changeLook} />
        </div>
        <OverlayPreviewPhone settings={settings} />
      </div>
    </Section>
  );
}

interface LinkRowProps {
  filledFrom: PostSite | undefined;
  onFilled: (details: Partial<OverlayDetails>, site: PostSite) => void;
}

function LinkRow({ filledFrom, onFilled }: LinkRowProps) {
  const t = useT();
  const [isOpen, setIsOpen] = useState(false);
  const label = t(overlayMessages.fromLink);
  return (
    <Field find={[label]} also={names.overlayLink}>
      <div className="sv-overlay-link">
        <button type="button" className="btn" onClick={() => setIsOpen(true)}>
          <Icon name="i-link" />
          {label}
        </button>
        <span className="sv-note" role="status">
          {filledFrom && t(overlayMessages.filled, { site: POST_SITE_NAMES[filledFrom] })}
        </span>
      </div>
      {isOpen && (
        <OverlayLinkDialog
          onClose={() => setIsOpen(false)}
          onFilled={(details, site) => {
            setIsOpen(false);
            onFilled(details, site);
          }}
        />
      )}
    </Field>
  );
}

interface LookRowsProps {
  look: OverlayLook;
  onChange: (change: Partial<OverlayLook>) => void;
}

function LookRows({ look, onChange }: LookRowsProps) {
  const t = useT();
  return (
    <>
      <div className="sv-overlay-pair">
        <ChoiceField
          label={t(overlayMessages.phone)}
          also={names.phone}
          value={look.phone}
          options={[
            { value: 'iphone', label: t(overlayMessages.iphone) },
            { value: 'android', label: t(overlayMessages.android) },
          ]}
          onChange={(phone) => onChange({ phone })}
        />
        <ChoiceField
          label={t(overlayMessages.text)}
          value={look.text}
          options={[
            { value: 'text', label: t(overlayMessages.realText) },
            { value: 'bars', label: t(overlayMessages.bars) },
          ]}
          onChange={(text) => onChange({ text })}
        />
      </div>
      {look.text === 'bars' && <p className="sv-note">{t(overlayMessages.barsDetail)}</p>}
    </>
  );
}

interface PostRowsProps {
  look: OverlayLook;
  details: OverlayDetails;
  onChange: (change: Partial<OverlayDetails>) => void;
}

/** Blanks alone stand for nothing, which the account or a filler takes the place of. */
const orNothing = (text: string) => (text.trim() ? text : null);

function PostRows({ look, details, onChange }: PostRowsProps) {
  const t = useT();
  const { details: idle } = idleSettings(look, details);
  const off = (detail: keyof OverlayDetails) => ({ off: idle.has(detail) });
  return (
    <>
      <div className="sv-overlay-pair">
        <TextField
          {...off('name')}
          label={t(overlayMessages.name)}
          also={names.overlayName}
          placeholder={t(phoneSwitchMessages.fillerName)}
          max={30}
          value={details.name ?? ''}
          onChange={(name) => onChange({ name: orNothing(name) })}
        />
        <TextField
          {...off('handle')}
          label={t(overlayMessages.handle)}
          also={names.handle}
          placeholder={t(phoneSwitchMessages.fillerHandle)}
          max={31}
          value={details.handle ?? ''}
          onChange={(typed) => onChange({ handle: orNothing(cutText(typed, typed.startsWith('@') ? 31 : 30)) })}
        />
      </div>
      <TextField
        {...off('caption')}
        isLong
        label={t(overlayMessages.description)}
        also={names.description}
        placeholder={t(phoneSwitchMessages.fillerCaption)}
        max={4000}
        value={details.caption ?? ''}
        onChange={(caption) => onChange({ caption: orNothing(caption) })}
      />
      <div className="sv-overlay-counts">
        {(['likes', 'comments', 'shares', 'saves'] as const).map((count) => (
          <CountField
            key={count}
            {...off(count)}
            label={t(overlayMessages[count])}
            also={count === 'likes' || count === 'saves' ? names[count] : undefined}
            value={details[count]}
            onChange={(value) => onChange({ [count]: value })}
          />
        ))}
      </div>
      <div className="sv-overlay-pair">
        <TextField
          {...off('song')}
          label={t(overlayMessages.song)}
          also={names.song}
          placeholder={t(overlayMessages.songEmpty)}
          max={100}
          value={details.song}
          onChange={(song) => onChange({ song })}
        />
        <TextField
          {...off('artist')}
          label={t(overlayMessages.artist)}
          also={names.artist}
          max={100}
          value={details.artist}
          onChange={(artist) => onChange({ artist })}
        />
      </div>
      <div className="sv-overlay-pair">
        <PictureField
          label={t(overlayMessages.picture)}
          also={names.picture}
          value={details.picture}
          onChange={(picture) => onChange({ picture })}
        />
        <PictureField
          {...off('soundPicture')}
          cover
          label={t(overlayMessages.soundPicture)}
          also={names.soundPicture}
          value={details.soundPicture}
          onChange={(soundPicture) => onChange({ soundPicture })}
        />
      </div>
    </>
  );
}

interface MoreRowsProps extends PostRowsProps {
  onLook: (change: Partial<OverlayLook>) => void;
}

/** What is rarely changed; a search looks through it in any case. */
function MoreRows({ look, details, onChange, onLook }: MoreRowsProps) {
  const t = useT();
  const [isOpen, setIsOpen] = useState(false);
  const isSearching = useContext(SettingsSearchContext).query.trim() !== '';
  const idle = idleSettings(look, details);
  const toggle = (detail: 'verified' | 'hideLikes' | 'contains') => ({
    off: idle.details.has(detail),
    on: details[detail],
    onChange: (on: boolean) => onChange({ [detail]: on }),
  });
  const value = <Detail extends 'reposts' | 'remixes' | 'searchText' | 'related'>(detail: Detail) => ({
    off: idle.details.has(detail),
    value: details[detail],
    onChange: (next: OverlayDetails[Detail]) => onChange({ [detail]: next }),
  });
  return (
    <>
      {!isSearching && (
        <button
          type="button"
          className="btn sv-quiet sv-overlay-more"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
        >
          {t(overlayMessages.more)}
          <Icon name="i-chevron" />
        </button>
      )}
      {(isOpen || isSearching) && (
        <>
          <ToggleRow label={t(overlayMessages.verified)} also={names.verified} {...toggle('verified')} />
          <ToggleRow label={t(overlayMessages.hideLikes)} also={names.hideLikes} {...toggle('hideLikes')} />
          <ToggleRow
            label={t(overlayMessages.contains)}
            detail={t(overlayMessages.containsDetail)}
            {...toggle('contains')}
          />
          <div className="sv-overlay-pair">
            <CountField label={t(overlayMessages.reposts)} also={names.reposts} {...value('reposts')} />
            <CountField label={t(overlayMessages.remixes)} {...value('remixes')} />
          </div>
          <div className="sv-overlay-pair">
            <TextField label={t(overlayMessages.searchText)} {...value('searchText')} />
            <TextField label={t(overlayMessages.related)} also={names.related} {...value('related')} />
          </div>
          {OVERLAY_APPS.map((app) => (
            <PartChips
              key={app}
              app={app}
              parts={look.parts}
              idle={idle.parts[app]}
              onChange={(part, on) => onLook({ parts: { ...look.parts, [app]: { ...look.parts[app], [part]: on } } })}
            />
          ))}
        </>
      )}
    </>
  );
}
