import { serviceBase } from '../core/service-address.ts';
import { changeSettings } from '../core/settings.ts';
import { devSetting } from '../dev-settings.ts';
import { beginFlow, newSecrets } from './browser-flow.ts';
import { finishSignIn } from './start-sign-in.ts';

/** For work on what lies behind the sign-in: fills in the page of our own service without a browser. */
export async function signInAs(username: string) {
  const { state, verifier, challenge } = newSecrets();
  const question = new URLSearchParams({ provider: 'twitch', port: '1', state, challenge });
  const { headers } = await fetch(`${serviceBase()}/desktop/sign-in?${question}`, {
    method: 'POST',
    body: new URLSearchParams({ name: `@${username}` }),
    redirect: 'manual',
  });
  const code = new URL(headers.get('location') ?? '').searchParams.get('code') ?? '';
  await finishSignIn('twitch', code, verifier, beginFlow());
  if (devSetting('STROVIA_SETUP') !== 'on') await changeSettings({ setupDone: true });
}
