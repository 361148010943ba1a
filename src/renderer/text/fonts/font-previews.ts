import { googleFontFile, googleFontStyles } from '../../../shared/fonts/google-fonts.ts';

/** The name under which a family shows its own name. */
export const previewFamily = (family: string) => `Strovia preview ${family}`;

/** One for each family that was asked for, failures included, for as long as the page lives. */
const previews = new Map<string, Promise<boolean>>();

/** Whether a family can show its name in its own letters: only those are loaded. */
export function loadPreview(family: string): Promise<boolean> {
  const preview =
    previews.get(family) ??
    load(family).then(
      () => true,
      () => false,
    );
  previews.set(family, preview);
  return preview;
}

async function load(family: string) {
  const styles = await fetched(googleFontStyles(family, `&text=${encodeURIComponent(family)}`));
  const address = googleFontFile(await styles.text());
  if (!address) throw new Error(`${family} has no file of its own`);
  // The page may load fonts from this computer only, so it is handed the bytes.
  const file = await (await fetched(address)).arrayBuffer();
  document.fonts.add(await new FontFace(previewFamily(family), file).load());
}

async function fetched(address: string): Promise<Response> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address} answered ${answer.status}`);
  return answer;
}
