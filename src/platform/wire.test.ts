import { expect, test } from 'vitest';
import { decode, encode } from './wire.ts';

const pass = (message: Parameters<typeof encode>[0]) => {
  const sent = encode(message);
  return decode(typeof sent === 'string' ? sent : Buffer.from(sent));
};

test('messages arrive as they were, byte arrays as bytes wherever they stand', () => {
  const plain = { id: 1, channel: 'queue:add', args: ['ä', null, { list: [1, 2] }] };
  expect(pass(plain)).toEqual(plain);

  const drawn = { args: [{ images: [{ png: new Uint8Array([1, 2, 255]) }, { png: new Uint8Array(0) }] }, 'x'] };
  expect(pass({ id: 2, channel: 'queue:add', ...drawn })).toEqual({ id: 2, channel: 'queue:add', ...drawn });
  expect(pass({ id: 2, value: Buffer.from('file') })).toEqual({ id: 2, value: new Uint8Array(Buffer.from('file')) });
});

test('a message cannot put bytes where it has no place for them', () => {
  const head = Buffer.from(JSON.stringify([{}, [{ path: ['__proto__', 'polluted'], length: 1 }]]));
  const length = Buffer.alloc(4);
  length.writeUInt32BE(head.length);
  expect(() => decode(Buffer.concat([length, head, Buffer.from('x')]))).toThrow('without a place');
  expect(({} as { polluted?: unknown }).polluted).toBeUndefined();
});
