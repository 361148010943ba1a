import { openLink } from '../platform/page/link.ts';
import { createBridge } from './bridge.ts';
import type { ChannelNames } from './channel.ts';

/** Written in front of this script by the main process, from the channel table. */
declare const CHANNELS: ChannelNames;

const link = openLink();
if (link) Object.defineProperty(globalThis, 'strovia', { value: createBridge(link, CHANNELS) });
