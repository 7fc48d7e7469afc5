const BOOKKEEPING_FIELDS = ['flags', 'CONSTRUCTOR_ID', 'SUBCLASS_OF_ID', 'className', 'classType', 'getBytes'] as const;

type BookkeepingField = (typeof BOOKKEEPING_FIELDS)[number];

/** The data of a protocol object without what only the protocol needs. */
export function plainFieldsOf<Source extends object>(source: Source): Omit<Source, BookkeepingField> {
  const fields: Partial<Record<string, unknown>> = { ...source };
  for (const name of BOOKKEEPING_FIELDS) delete fields[name];
  return fields as Omit<Source, BookkeepingField>;
}
