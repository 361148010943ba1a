import type { Session } from './chromium/protocol.ts';

/** Runs something of the page that the browser allows to a focused page only. */
async function asFocused(session: Session, expression: string): Promise<unknown> {
  await session.send('Emulation.setFocusEmulationEnabled', { enabled: true });
  try {
    const { result, exceptionDetails } = await session.send('Runtime.evaluate', {
      expression,
      awaitPromise: true,
      returnByValue: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  } finally {
    await session.send('Emulation.setFocusEmulationEnabled', { enabled: false });
  }
}

export const readClipboard = async (session: Session) =>
  (await asFocused(session, 'navigator.clipboard.readText()')) as string;

export const writeClipboard = async (session: Session, text: string) => {
  await asFocused(session, `navigator.clipboard.writeText(${JSON.stringify(text)})`);
};
