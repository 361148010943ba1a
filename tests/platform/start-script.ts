import { openLink } from '../../src/platform/page/link.ts';

Object.assign(window, { link: openLink() });
