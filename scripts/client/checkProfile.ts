/*
 * Checks a server profile of unknown shape and describes its mistakes in sentences. Small
 * functions build the checks: each takes a value and the name to show for it, and returns an empty
 * list if the value is right. Lists and records call the checks of their parts and extend the name
 * on the way down, as in `dataCentres[0].host`. Once every field has passed, a last step looks at
 * the data centres as a whole.
 */
import { DEFAULT_DC_ID } from '../../src/api/kordex/client/clientOptions.ts';
import type {
  DataCentre,
  PaymentServices,
  ServerProfile,
  ServerPublicKey,
} from '../../src/api/kordex/serverProfile.ts';

/** Returns a sentence for each mistake. */
type Check = (value: unknown, name: string) => string[];
/** All fields have to be named here, so that a new one isn't forgotten. */
type Fields<Type> = Record<keyof Required<Type>, Check>;

const number: Check = (value, name) => (Number.isSafeInteger(value) ? [] : [`${name} should be a whole number.`]);

const text =
  (pattern: RegExp, description: string): Check =>
  (value, name) =>
    typeof value === 'string' && pattern.test(value) ? [] : [`${name} should be ${description}, in quotes.`];

/**
 * Only `undefined` counts as absent. A `null` still goes to the inner check.
 */
const optional =
  (check: Check): Check =>
  (value, name) =>
    value === undefined ? [] : check(value, name);

const list =
  (check: Check): Check =>
  (value, name) =>
    Array.isArray(value) && value.length
      ? value.flatMap((entry, index) => check(entry, `${name}[${index}]`))
      : [`${name} should be a list with at least one entry.`];

function record<Type>(fields: Fields<Type>): Check {
  return (value, name) => {
    if (typeof value !== 'object' || !value) return [`${name || 'The profile'} should be an object.`];
    // The profile itself has an empty name, so its fields appear as `apiId`, without a leading
    // dot.
    const prefix = name && `${name}.`;
    const checks = Object.entries<Check>(fields);
    const unknown = Object.keys(value).filter((key) => !(key in fields));
    // A missing field reaches its check as `undefined`, which reports it unless the check is
    // optional.
    return [
      ...checks.flatMap(([key, check]) => check((value as Record<string, unknown>)[key], prefix + key)),
      ...unknown.map((key) => `${prefix}${key} is no field of a profile.`),
    ];
  };
}

const host = text(/^[\w.-]+$/, 'a name such as "dc1.example.org"');
const origin = text(/^https?:\/\/[^/]+$/, 'an origin such as "https://pay.example.org"');

const checkFields = record<ServerProfile>({
  apiId: number,
  apiHash: text(/./, 'the hash that belongs to the API id'),
  publicKeys: list(
    record<ServerPublicKey>({
      fingerprint: text(/^-?\d+$/, 'a number'),
      n: text(/^[\da-f]{512}$/i, 'a modulus of 512 hexadecimal digits'),
      e: number,
    }),
  ),
  dataCentres: list(record<DataCentre>({ id: number, host, alternateHost: optional(host), port: optional(number) })),
  paymentServices: record<PaymentServices>({
    stripe: origin,
    smartGlocal: origin,
    smartGlocalTest: origin,
    smartGlocalPage: text(/^https?:\/\/./, 'the start of an address'),
  }),
  pushKey: optional(text(/^[\w-]+$/, 'a key in base64url')),
});

/** Returns what is missing or wrong in the profile of a release. */
export function findProfileMistakes(profile: unknown): string[] {
  const mistakes = checkFields(profile, '');
  // The cast below relies on this return. Without it, a profile with no `dataCentres` would throw
  // instead of being described.
  if (mistakes.length) return mistakes;
  const isComplete = (profile as ServerProfile).dataCentres.some(({ id }) => id === DEFAULT_DC_ID);
  return isComplete ? [] : [`dataCentres should have one with the id ${DEFAULT_DC_ID}, where everybody signs in.`];
}
