export type FieldConfig = {
  isVector: boolean;
  /** Whether the vector is boxed: its constructor id comes first. */
  useVectorId: boolean;
  isFlag: boolean;
  /** 1 for a condition on `flags`, 2 for one on `flags2`; 0 for no condition. */
  flagGroup: number;
  flagIndex: number;
  /** Whether the field itself holds flags. */
  flagIndicator: boolean;
  type?: string;
  /** Whether the value comes without a constructor id, as primitives and bare objects do. */
  skipConstructorId: boolean;
};

export type Definition = {
  name: string;
  namespace?: string;
  constructorId: number;
  subclassOfId: number;
  result: string;
  isFunction: boolean;
  /** Parsed from the declaration on first use. */
  readonly argsConfig: Map<string, FieldConfig>;
};

export type Declaration = { line: string; isFunction: boolean };

const DECLARATION = /^([\w.]+)(?:#([0-9a-f]+))?((?:\s+\{?\w+:[\w<>#.?!]+\}?)*)\s+=\s+([\w<>#.?]+(?: [\w<>#.?]+)*);$/;
const FIELD = /(\{)?(\w+):([\w<>#.?!]+)/g;
const SECTION = /^---(\w+)---$/;
const FLAG_CONDITION = /^flags(\d?)\.(\d+)\?(.+)$/;
const VECTOR = /^(vector|Vector)<(.+)>$/;
const GENERIC_VECTOR = 'vector#1cb5c415';

// `BinaryReader` handles the two booleans itself. The other types are never sent.
export const BUILT_IN_IDS = new Set([0xbc799737, 0x997275b5, 0x3fedd339, 0xc4b9f9bb, 0x56730bcc]);

// Texts in these types are binary data. As UTF-8 text they could change when they are written again, and the key
// exchange hashes the written form.
const KEY_EXCHANGE_IDS = new Set([
  0x05162463, 0x83c95aec, 0xa9f55f95, 0x3c6a84d4, 0x56fddf88, 0xd0e8075c, 0xb5890dba, 0x6643b654, 0xd712e4be,
  0xf5045f1f, 0x3072cfa1,
]);

export function* parseTl(schema: string): Generator<Definition> {
  for (const { line, isFunction } of readDeclarations(schema)) {
    const definition = parseLine(line, isFunction);
    if (definition && !BUILT_IN_IDS.has(definition.constructorId)) yield definition;
  }
}

/** Splits a schema text into its declarations without parsing them. */
export function* readDeclarations(schema: string): Generator<Declaration> {
  let isFunction = false;
  for (const rawLine of schema.split('\n')) {
    const line = stripComment(rawLine);
    if (!line) continue;
    const section = SECTION.exec(line);
    if (section) isFunction = section[1] === 'functions';
    else yield { line, isFunction };
  }
}

export function parseLine(line: string, isFunction: boolean): Definition | undefined {
  const match = DECLARATION.exec(line);
  if (!match) {
    if (line.includes(GENERIC_VECTOR)) return undefined;
    throw new Error(`Cannot parse TLObject ${line}`);
  }
  const [, fullName, id, fields, result] = match as unknown as [string, string, string | undefined, string, string];
  const constructorId = id ? Number.parseInt(id, 16) : computeConstructorId(line);
  let argsConfig: Definition['argsConfig'] | undefined;

  const dot = fullName.indexOf('.');
  return {
    name: toClassName(fullName.slice(dot + 1)),
    namespace: dot < 0 ? undefined : fullName.slice(0, dot),
    constructorId,
    subclassOfId: crc32(result),
    result,
    isFunction,
    get argsConfig() {
      argsConfig ??= parseFields(fields, KEY_EXCHANGE_IDS.has(constructorId));
      return argsConfig;
    },
  };
}

function parseFields(fields: string, hasBinaryTexts: boolean): Definition['argsConfig'] {
  const argsConfig = new Map<string, FieldConfig>();
  for (const [, brace, name, type] of fields.matchAll(FIELD) as Iterable<string[]>) {
    if (brace) continue;
    const config = buildFieldConfig(type!);
    if (hasBinaryTexts && config.type === 'string') config.type = 'bytes';
    argsConfig.set(toFieldName(name!), config);
  }
  return argsConfig;
}

export function buildFieldConfig(typeText: string): FieldConfig {
  const config: FieldConfig = {
    isVector: false,
    useVectorId: false,
    isFlag: false,
    flagGroup: 0,
    flagIndex: -1,
    flagIndicator: typeText === '#',
    skipConstructorId: false,
  };
  if (config.flagIndicator) return config;

  let type = typeText.replace(/^!/, '');
  const condition = FLAG_CONDITION.exec(type);
  if (condition) {
    config.isFlag = true;
    config.flagGroup = Number(condition[1] || 1);
    config.flagIndex = Number(condition[2]);
    type = condition[3]!;
  }
  const vector = VECTOR.exec(type);
  if (vector) {
    config.isVector = true;
    config.useVectorId = vector[1] === 'Vector';
    type = vector[2]!;
  }
  config.type = type;
  config.skipConstructorId = /^[a-z]/.test(type.slice(type.lastIndexOf('.') + 1));
  return config;
}

export function toClassName(name: string): string {
  return name.replace(/^[a-z]|_[a-z]/g, (part) => part.toUpperCase()).replaceAll('_', '');
}

function toFieldName(name: string): string {
  return name.replace(/[-_]([a-z])/g, (_, letter: string) => letter.toUpperCase());
}

/** Computes the id of a declaration that doesn't state one. It is the checksum of the normalised text. */
export function computeConstructorId(line: string): number {
  return crc32(
    line
      .replace(/#[0-9a-f]+(?= )/, '')
      .replace(/;$/, '')
      .replaceAll(':bytes ', ':string ')
      .replaceAll('?bytes ', '?string ')
      .replaceAll('<', ' ')
      .replace(/[>{}]/g, '')
      .replace(/ \w+:flags\d*\.\d+\?true/g, ''),
  );
}

export function stripComment(line: string): string {
  const comment = line.indexOf('//');
  return (comment < 0 ? line : line.slice(0, comment)).trim();
}

let crcTable: Uint32Array | undefined;

/** Computes the usual CRC-32 (IEEE 802.3), as in zip files. */
export function crc32(text: string): number {
  crcTable ??= buildCrcTable();
  let crc = -1;
  for (const byte of new TextEncoder().encode(text)) {
    crc = (crc >>> 8) ^ crcTable[(crc ^ byte) & 0xff]!;
  }
  return ~crc >>> 0;
}

function buildCrcTable(): Uint32Array {
  return Uint32Array.from({ length: 256 }, (_, index) => {
    let value = index;
    for (let bit = 0; bit < 8; bit++) value = value & 1 ? (value >>> 1) ^ 0xedb88320 : value >>> 1;
    return value;
  });
}
