import { buildSettings } from '../build-settings.ts';
import { devSetting } from '../dev-settings.ts';
import { inUserData } from './user-data.ts';

interface ServiceAddress {
  readonly address: string;
  /** The public half of the key that signs access proofs. */
  readonly accessKey: string;
}

/** The account service that this process runs for itself, when nothing names another. */
let own: ServiceAddress | null = null;

const given = (): Partial<ServiceAddress> => {
  const address = devSetting('STROVIA_API_URL') ?? buildSettings.accountService;
  const accessKey = devSetting('STROVIA_ACCESS_PUBLIC_KEY') ?? buildSettings.accessPublicKey;
  return { ...(address && { address }), ...(accessKey && { accessKey }) };
};

/** Null unless this process runs a service for itself. */
export const ownServiceAddress = () => own?.address ?? null;

/** The address that the service's paths follow. */
export function serviceBase(): string {
  const address = given().address ?? own?.address;
  if (!address) throw new Error('This build has no account service');
  return address;
}

/** Without a key nothing proves anything, so that nobody is let in. */
export const accessProofKey = () => given().accessKey ?? own?.accessKey ?? '';

let starting: Promise<void> | undefined;

/**
 * A build that knows no account service brings its own; the form that users install never does. One that couldn't start
 * is started anew by the next call.
 */
export function startOwnService(): Promise<void> {
  starting ??= start().catch((error) => {
    starting = undefined;
    throw error;
  });
  return starting;
}

async function start() {
  if (SHIPPED || given().address) return;
  const { startAccountService } = await import('../../../service/server.ts');
  own = await startAccountService(inUserData('account-service'));
}
