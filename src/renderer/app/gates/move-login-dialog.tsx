import { PROVIDER_NAMES } from '../../../shared/sign-in/providers.ts';
import { accountIdentityMessages } from '../../../shared/words/account-identity-messages.ts';
import { useSignInStatus } from '../../stores/status-mirrors.ts';
import { Modal } from '../../widgets/modal.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';

const failed = (error: unknown) => console.error("[sign-in] the answer didn't arrive", error);
const cancel = () => strovia.signInCancel().catch(failed);
const move = () => strovia.signInTransferConfirm().catch(failed);

/** Asks before a login is moved here from another account. It goes as soon as the sign-in status says so. */
export function MoveLoginDialog() {
  const t = useT();
  const status = useSignInStatus();
  if (status?.state !== 'signed-in' || !status.transfer) return null;
  return (
    <Modal
      title={t(accountIdentityMessages.transferTitle, { provider: PROVIDER_NAMES[status.transfer] })}
      onClose={cancel}
      footer={
        <>
          <button type="button" className="btn" onClick={cancel}>
            {t(commonMessages.cancel)}
          </button>
          <button type="button" className="btn sv-main" data-autofocus onClick={move}>
            {t(accountIdentityMessages.confirmMove)}
          </button>
        </>
      }
    >
      <p>{t(accountIdentityMessages.transferDetail)}</p>
    </Modal>
  );
}
