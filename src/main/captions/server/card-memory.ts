import { z } from 'zod';
import { gpuDeviceNames } from '../../../shared/system/machine-info.ts';
import { createDocument } from '../../core/document.ts';
import { inUserData } from '../../core/user-data.ts';
import { captionsMachine } from '../models/graphics-card.ts';
import { forgetCardRates } from '../models/rates.ts';

/** Which graphics card hears speech on this computer, where whisper-server's own choice is not the best. */
const CardMemorySchema = z.object({
  version: z.literal(1),
  card: z.object({ graphics: z.string(), device: z.int().min(0).max(63) }).nullable(),
  failed: z.object({ graphics: z.string(), at: z.number() }).nullable(),
  /** A card was chosen at least once. */
  moved: z.boolean(),
});

/** A card that failed is left alone for a week. */
const CARD_FAILURE_MS = 168 * 3_600_000;

const document = createDocument<z.infer<typeof CardMemorySchema>>(
  () => inUserData('whisper-card.json'),
  (raw) => {
    const { success, data } = CardMemorySchema.safeParse(raw);
    return { value: success ? data : { version: 1, card: null, failed: null, moved: false }, isWhole: success };
  },
);

/** The graphics devices as one text: another card makes another text. */
const graphicsNow = () =>
  gpuDeviceNames(captionsMachine()?.gpuDevices ?? [])
    .toSorted()
    .join(', ');

interface RememberedCard {
  readonly device: number | null;
  /** No other card than whisper-server's own choice is tried. */
  readonly hasFailed: boolean;
}

export async function rememberedCard(now = Date.now()): Promise<RememberedCard> {
  const { card, failed } = await document.load();
  const graphics = graphicsNow();
  const hasFailed = failed?.graphics === graphics && now - failed.at < CARD_FAILURE_MS;
  return { device: !hasFailed && card?.graphics === graphics ? card.device : null, hasFailed };
}

export async function rememberCard(device: number) {
  const { moved } = await document.load();
  document.keep(() => ({ version: 1, card: { graphics: graphicsNow(), device }, failed: null, moved: true }));
  // What was measured before was measured on another device.
  if (!moved) await forgetCardRates();
}

export async function forgetCard() {
  await document.load();
  document.keep(({ moved }) => ({
    version: 1,
    card: null,
    failed: { graphics: graphicsNow(), at: Date.now() },
    moved,
  }));
}
