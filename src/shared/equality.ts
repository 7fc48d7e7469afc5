type PlainRecord = Record<string, unknown>;

/** Compares lists and objects by content, everything else by identity. */
export function valuesDeepEqual<Value>(a: Value, b: Value): boolean;
export function valuesDeepEqual(a: unknown, b: unknown): boolean;
export function valuesDeepEqual(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (!isObject(a) || !isObject(b)) return false;

  if (Array.isArray(a) || Array.isArray(b)) {
    return (
      Array.isArray(a) &&
      Array.isArray(b) &&
      a.length === b.length &&
      a.every((value, index) => valuesDeepEqual(value, b[index]))
    );
  }

  const keys = Object.keys(a);
  // Objects such as blobs and dates have no keys. They are equal only if they are the same object.
  if (!keys.length && Object.getPrototypeOf(a) !== Object.prototype) return false;

  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => Object.hasOwn(b, key) && valuesDeepEqual(a[key], b[key]))
  );
}

/** Compares the values under each key by identity. */
export function objectsShallowEqual(a: object, b: object) {
  if (a === b) return true;

  const keys = Object.keys(a);
  if (keys.length !== Object.keys(b).length) return false;

  for (const key of keys) {
    const value = (b as PlainRecord)[key];
    if ((a as PlainRecord)[key] !== value || (value === undefined && !Object.hasOwn(b, key))) return false;
  }

  return true;
}

/** For debugging: logs the fields in which two objects differ. */
export function logObjectDifference(a: object, b: object, label = '') {
  const keys = Object.keys(a);
  if (keys.length !== Object.keys(b).length) {
    console.log(label, 'LENGTH');
  }

  for (const key of keys) {
    const [oldValue, newValue] = [(a as PlainRecord)[key], (b as PlainRecord)[key]];
    if (oldValue !== newValue) {
      console.log(label, key, ':', oldValue, '=>', newValue);
    }
  }
}

function isObject(value: unknown): value is PlainRecord {
  return typeof value === 'object' && value !== null;
}
