/*
 * Runs the profile check on a valid profile made from a new server identity, on broken variants of
 * it, and on the JSON example in the publishing guide.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { profileOf } from '../../localServer/profile';
import { createIdentityText, readIdentity } from '../../localServer/protocol/serverIdentity';
import { findProfileMistakes } from './checkProfile';

const profile = profileOf(readIdentity(createIdentityText()));
const [key] = profile.publicKeys;
const [centre] = profile.dataCentres;

test.each<[string, unknown, RegExp[]]>([
  ['a right profile', profile, []],
  ['an empty profile', {}, [/^apiId /, /^apiHash /, /^publicKeys /, /^dataCentres /, /^paymentServices /]],
  ['no data centres', { ...profile, dataCentres: [] }, [/^dataCentres should be a list/]],
  ['none for the sign-in', { ...profile, dataCentres: [{ ...centre, id: 1 }] }, [/^dataCentres should have one/]],
  [
    'an address as host',
    { ...profile, dataCentres: [{ id: 2, host: 'wss://a.example' }] },
    [/^dataCentres\[0\]\.host /],
  ],
  ['half a key', { ...profile, publicKeys: [key, { ...key, n: key.n.slice(9) }] }, [/^publicKeys\[1\]\.n /]],
  ['a slip of the pen', { ...profile, pushkey: 'BA' }, [/^pushkey is no field/]],
])('finds the mistakes in %s', (_what, value, mistakes) => {
  // The lists must agree in length and order, so an extra sentence fails a row too. The empty
  // profile gets five, since the optional `pushKey` may be absent.
  expect(findProfileMistakes(value)).toEqual(mistakes.map((mistake) => expect.stringMatching(mistake)));
});

test('the example in the documentation is right', () => {
  const page = readFileSync(new URL('../../docs/publishing.md', import.meta.url), 'utf8');
  const [, example] = /```json\n(.+?)```/s.exec(page)!;
  // Only the first `"…"` is replaced, here by a real modulus, because the check wants all 512
  // digits.
  expect(findProfileMistakes(JSON.parse(example.replace('"…"', JSON.stringify(key.n))))).toEqual([]);
});
