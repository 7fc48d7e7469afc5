type Bookkeeping = {
  flags?: number;
  CONSTRUCTOR_ID: number;
  SUBCLASS_OF_ID: number;
  className: string;
  classType: string;
  getBytes: unknown;
};

/** Returns the data of a protocol object without the fields that only the protocol needs. */
export function plainFieldsOf<Source extends Bookkeeping>(source: Source): Omit<Source, keyof Bookkeeping> {
  const { flags, CONSTRUCTOR_ID, SUBCLASS_OF_ID, className, classType, getBytes, ...fields } = source;
  return fields;
}
