/*
 * Connects and disconnects Twitch apart from the account's sign-in. The status from the mirror
 * decides what is drawn: the approval step while waiting, otherwise one row with a button to
 * connect or to disconnect. The buttons start a request and keep no result, so the row changes
 * when the mirrored status does.
 */
import type { TwitchConnectionStatus } from '../../../shared/live/twitch-connection.ts';
import { useTwitchStatus } from '../../stores/status-mirrors.ts';
import { onFirstClick } from '../../widgets/double-clicks.ts';
import { Icon } from '../../widgets/icon.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { SettingRow } from '../rows/setting-row.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { twitchRowMessages } from './twitch-row-messages.ts';

/**
 * Takes a call that has already been started, and logs its failure so that the rejection does not
 * go unhandled. `void` makes it return nothing.
 */
const note = (action: Promise<unknown>) =>
  void action.catch((error) => console.error("[twitch] the connection couldn't be changed", error));

/** The user's own Twitch, for builds that let people in without an account. */
export function TwitchRow() {
  const t = useT();
  const status = useTwitchStatus();
  if (status?.state === 'waiting') return <Approval {...status} />;
  // Narrower than in `FollowsAfterTwitchLink`, which also counts 'import-only'. Here that state,
  // like a status that has not arrived yet, is drawn as unconnected with the button to connect. A
  // connection that came with the sign-in (`viaSignIn`) gets neither button, only its own detail
  // text.
  const isConnected = status?.state === 'signed-in';
  return (
    <SettingRow
      label={isConnected ? t(twitchRowMessages.connectedAs, { login: status.login }) : 'Twitch'}
      detail={t(twitchRowMessages[isConnected && status.viaSignIn ? 'viaSignIn' : 'twitchDetail'])}
      also={searchNames.twitch}
    >
      {!isConnected && (
        <button
          type="button"
          className="btn sv-small sv-main"
          onClick={onFirstClick(() => note(strovia.twitchConnect()))}
        >
          <Icon name="brand-twitch" />
          {t(twitchRowMessages.connectTwitch)}
        </button>
      )}
      {isConnected && !status.viaSignIn && (
        <button type="button" className="btn sv-small" onClick={() => note(strovia.twitchDisconnect())}>
          {t(twitchRowMessages.disconnect)}
        </button>
      )}
    </SettingRow>
  );
}

/** The address comes from outside, so only one of the web is worth a button. */
function Approval({ userCode, verificationUri }: Extract<TwitchConnectionStatus, { state: 'waiting' }>) {
  const t = useT();
  return (
    <SettingRow label={t(twitchRowMessages.approve, { code: userCode })} detail={t(twitchRowMessages.approveDetail)}>
      {verificationUri.startsWith('https://') && (
        <a className="btn sv-small" href={verificationUri} target="_blank" rel="noreferrer">
          {t(twitchRowMessages.openTwitch)}
        </a>
      )}
      <button type="button" className="btn sv-small" onClick={() => note(strovia.twitchCancel())}>
        {t(commonMessages.cancel)}
      </button>
    </SettingRow>
  );
}
