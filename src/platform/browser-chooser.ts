import type { Session } from './chromium/protocol.ts';
import type { FilesRequest } from './desktop/file-chooser.ts';

/** The browser's answers have a time limit, and the user has none: so this asks again and again. */
const PATIENCE_MS = 10_000;

/** Asks for files with the browser's own chooser. It knows no title and no folder to start in. */
export async function chooseInBrowser(session: Session, { pick, filters = [] }: FilesRequest): Promise<string[]> {
  const extensions = filters.flatMap((filter) => filter.extensions);
  const wanted = {
    type: 'file',
    multiple: pick === 'files',
    accept: extensions.includes('*') ? '' : extensions.map((extension) => `.${extension}`).join(),
  };
  const { result: choice } = await session.send('Runtime.evaluate', {
    userGesture: true,
    expression: `{
      const input = Object.assign(document.createElement('input'), ${JSON.stringify(wanted)});
      const files = new Promise((resolve) => {
        input.onchange = () => resolve([...input.files]);
        input.oncancel = () => resolve([]);
      });
      input.click();
      ({ files });
    }`,
  });
  const call = async (functionDeclaration: string) => {
    const target = choice.objectId === undefined ? {} : { objectId: choice.objectId };
    return (await session.send('Runtime.callFunctionOn', { ...target, functionDeclaration, awaitPromise: true }))
      .result;
  };

  const answered = `async function () {
    const late = new Promise((resolve) => setTimeout(resolve, ${PATIENCE_MS}));
    return (await Promise.race([this.files, late]))?.length;
  }`;
  let count: number | undefined;
  while (count === undefined) count = (await call(answered)).value;

  const paths: string[] = [];
  for (let place = 0; place < count; place += 1) {
    const { objectId } = await call(`async function () { return (await this.files)[${place}]; }`);
    if (!objectId) break;
    paths.push((await session.send('DOM.getFileInfo', { objectId })).path);
  }
  return paths;
}
