import { InvalidDataError } from '../errors';
import apiSchema from '../schema/api.tl?raw';
import protocolSchema from '../schema/protocol.tl?raw';
import type { BinaryReader } from './reader';
import {
  BUILT_IN_IDS,
  buildFieldConfig,
  computeConstructorId,
  type Declaration,
  type Definition,
  type FieldConfig,
  parseLine,
  readDeclarations,
  toClassName,
} from './schema';
import type { TlClass, TlObject, TlRequest } from './types';
import { BinaryWriter, type Numeric } from './writer';

/** The version of the API schema. Raise it when a declaration changes that released clients use. */
export const LAYER = 1;

export const VECTOR_ID = 0x1cb5c415;
export const TRUE_ID = 0x997275b5;
export const FALSE_ID = 0xbc799737;

/** Matches namespace, name and id. The first and the last may be missing. */
const HEAD = /^(?:(\w+)\.)?(\w+)(?:#([0-9a-f]+))?/;

const INT_VECTOR_RESULT = /Vector<(int|long)>/;

const OBJECT_MEMORY = 160;
const MEMBER_MEMORY = 8;

type Values = Record<string, unknown>;

type Field = {
  name: string;
  config: FieldConfig;
  read(reader: BinaryReader): unknown;
  write(writer: BinaryWriter, value: unknown): void;
};

type Codec = Pick<Field, 'read' | 'write'>;

type Layout = {
  fields: Field[];
  /**
   * All fields without values. Reading starts from a copy: adding fields one by one
   * would turn large objects into slow hash tables.
   */
  blank: Values;
  /** The memory, in bytes, of an object without the values of its fields. */
  memory: number;
};

const CODECS: Record<string, Codec> = {
  int: {
    read: (reader) => reader.readInt(),
    write: (writer, value) => writer.writeInt(value as Numeric),
  },
  long: {
    read: (reader) => reader.readLong(),
    write: (writer, value) => writer.writeLong(value as Numeric),
  },
  int128: {
    read: (reader) => reader.readLargeInt(128),
    write: (writer, value) => writer.writeLargeInt(value as Numeric, 128),
  },
  int256: {
    read: (reader) => reader.readLargeInt(256),
    write: (writer, value) => writer.writeLargeInt(value as Numeric, 256),
  },
  double: {
    read: (reader) => reader.readDouble(),
    write: (writer, value) => writer.writeDouble(value as Numeric),
  },
  string: {
    read: (reader) => reader.tgReadString(),
    write: (writer, value) => writer.writeBytes(value as string),
  },
  bytes: {
    read: (reader) => reader.tgReadBytes(),
    write: (writer, value) => writer.writeBytes(value as Uint8Array),
  },
  Bool: {
    read: (reader) => reader.tgReadBool(),
    write: (writer, value) => writer.writeInt(value ? TRUE_ID : FALSE_ID),
  },
  true: {
    read: () => true,
    write: () => undefined,
  },
};

const BOXED_OBJECT: Codec = {
  read(reader) {
    const value = reader.tgReadObject();
    if (typeof value !== 'object' || Array.isArray(value)) {
      throw new InvalidDataError(`Protocol object expected, not ${Array.isArray(value) ? 'a list' : typeof value}`);
    }
    return value;
  },
  write(writer, value) {
    if (!(value as TlObject | undefined)?.writeTo) throw new TypeError(`Protocol object expected, not ${typeof value}`);
    (value as TlObject).writeTo(writer);
  },
};

// A session uses only a small part of the schema, so declarations are
// parsed and classes made when they are first needed.
const declarationsById = new Map<number, Declaration>();
const classesById = new Map<number, TlClass>();

/** Finds a class by its constructor id. */
export const tlobjects = {
  get(constructorId: number): TlClass | undefined {
    const known = classesById.get(constructorId);
    if (known) return known;
    const definition = findDefinition(constructorId);
    if (!definition) return undefined;
    const made = createClass(definition);
    classesById.set(constructorId, made);
    return made;
  },
};

/** Contains every class under its name. The classes of a namespace are in a record of their own. */
export const apiClasses = buildNamespace(protocolSchema, apiSchema);

/** Finds the class of a stored or copied object by a name such as "messages.StickerSet". */
export function findClass(className: string): TlClass | undefined {
  let found: unknown = apiClasses;
  for (const part of className.split('.')) {
    if (!found || !Object.hasOwn(found, part)) return undefined;
    found = (found as Values)[part];
  }
  return typeof found === 'function' ? (found as unknown as TlClass) : undefined;
}

/** The name for a received value in logs and errors. */
export function nameOf(value: unknown): string {
  return (value as Partial<TlObject> | null | undefined)?.className ?? typeof value;
}

/** Writes an answer in the form that the request's `readResult` expects. Only servers need this. */
export function serializeResult<Answer>(request: TlRequest<Answer>, answer: Answer): Uint8Array<ArrayBuffer> {
  const { result } = findDefinition(request.CONSTRUCTOR_ID)!;
  const writer = new BinaryWriter();
  codecOf('result', buildFieldConfig(result)).write(writer, answer);
  return writer.getValue();
}

/**
 * An object without a prototype is a hash table for the engine. For others, each first use of a class would change the
 * object's hidden class, and the engine would discard compiled code that relies on it.
 */
function makeNamespace(): Values {
  return Object.create(null);
}

function buildNamespace(...schemas: string[]): Values {
  const root = makeNamespace();
  for (const declaration of schemas.flatMap((schema) => [...readDeclarations(schema)])) {
    const head = HEAD.exec(declaration.line);
    if (!head) continue;
    const constructorId = head[3] ? Number.parseInt(head[3], 16) : computeConstructorId(declaration.line);
    if (BUILT_IN_IDS.has(constructorId)) continue;
    declarationsById.set(constructorId, declaration);
    let target = root;
    if (head[1]) {
      root[head[1]] ??= makeNamespace();
      target = root[head[1]] as Values;
    }
    const name = toClassName(head[2]!);
    Object.defineProperty(target, name, {
      configurable: true,
      enumerable: true,
      get() {
        const value = tlobjects.get(constructorId);
        Object.defineProperty(target, name, { value, enumerable: true });
        return value;
      },
    });
  }
  return root;
}

function findDefinition(constructorId: number): Definition | undefined {
  const declaration = declarationsById.get(constructorId);
  return declaration && parseLine(declaration.line, declaration.isFunction);
}

function createClass(definition: Definition): TlClass {
  const { constructorId, subclassOfId, result, isFunction } = definition;
  const className = definition.namespace ? `${definition.namespace}.${definition.name}` : definition.name;
  const classType = isFunction ? 'request' : 'constructor';

  // Many classes are only used in type checks and never need a layout.
  let layout: Layout | undefined;
  const getLayout = () => {
    layout ??= makeLayout(definition, new GeneratedObject());
    return layout;
  };

  // The four constants are properties of each instance, so that a copy in another thread keeps them.
  class GeneratedObject {
    static readonly CONSTRUCTOR_ID = constructorId;
    static readonly SUBCLASS_OF_ID = subclassOfId;
    static readonly className = className;
    static readonly classType = classType;

    readonly CONSTRUCTOR_ID = constructorId;
    readonly SUBCLASS_OF_ID = subclassOfId;
    readonly className = className;
    readonly classType = classType;

    constructor(values?: Values) {
      if (values) Object.assign(this, values);
    }

    static fromReader(reader: BinaryReader): GeneratedObject {
      const { fields, blank, memory } = getLayout();
      reader.limits.claim(memory);
      const instance: Values = { __proto__: GeneratedObject.prototype, ...blank };
      readFields(fields, reader, instance);
      return instance as unknown as GeneratedObject;
    }

    getBytes(): Uint8Array<ArrayBuffer> {
      const writer = new BinaryWriter();
      this.writeTo(writer);
      return writer.getValue();
    }

    writeTo(writer: BinaryWriter): void {
      writer.writeInt(constructorId);
      writeFields(getLayout().fields, writer, this as unknown as Values);
    }

    readResult(reader: BinaryReader): unknown {
      if (!isFunction) throw new Error('`readResult()` called for non-request instance');
      const element = INT_VECTOR_RESULT.exec(result)?.[1];
      if (!element) return reader.tgReadObject();
      reader.readInt();
      return reader.readElements(CODECS[element]!.read);
    }
  }
  Object.defineProperty(GeneratedObject, 'name', { value: className });
  return GeneratedObject as unknown as TlClass;
}

function makeLayout({ argsConfig }: Definition, instance: object): Layout {
  const fields = [...argsConfig].map(([name, config]) => ({ name, config, ...codecOf(name, config) }));
  return {
    fields,
    blank: Object.fromEntries([...Object.entries(instance), ...fields.map(({ name }) => [name, undefined])]),
    memory: OBJECT_MEMORY + MEMBER_MEMORY * fields.length,
  };
}

function readFields(fields: Field[], reader: BinaryReader, values: Values): void {
  for (const { name, config, read } of fields) {
    if (!config.isFlag) {
      values[name] = read(reader);
      continue;
    }
    const isSet = ((values[flagsNameOf(config.flagGroup)] as number) & (1 << config.flagIndex)) !== 0;
    if (config.type === 'true') values[name] = isSet;
    else values[name] = isSet ? read(reader) : undefined;
  }
}

function writeFields(fields: Field[], writer: BinaryWriter, values: Values): void {
  for (const { name, config, write } of fields) {
    if (config.flagIndicator) {
      writer.writeInt(computeFlags(fields, name, values));
    } else if (!config.isFlag || isFieldSet(config, values[name])) {
      write(writer, values[name]);
    }
  }
}

function computeFlags(fields: Field[], flagsName: string, values: Values): number {
  let flags = 0;
  for (const { name, config } of fields) {
    if (config.isFlag && flagsNameOf(config.flagGroup) === flagsName && isFieldSet(config, values[name])) {
      flags |= 1 << config.flagIndex;
    }
  }
  return flags;
}

/** Zero, empty texts, empty lists and `false` in a `Bool` count as set. */
function isFieldSet({ type }: FieldConfig, value: unknown): boolean {
  return value !== undefined && value !== null && !(type === 'true' && value === false);
}

function flagsNameOf(group: number): string {
  return group === 1 ? 'flags' : `flags${group}`;
}

function codecOf(name: string, config: FieldConfig): Codec {
  if (config.flagIndicator) return CODECS.int!;
  const element = CODECS[config.type!] ?? (config.skipConstructorId ? bareObject(name, config) : BOXED_OBJECT);
  if (!config.isVector) return element;

  return {
    read(reader) {
      if (config.useVectorId) reader.readInt();
      return reader.readElements(element.read);
    },
    write(writer, value) {
      if (config.useVectorId) writer.writeInt(VECTOR_ID);
      const items = value as unknown[];
      writer.writeInt(items.length);
      for (const item of items) element.write(writer, item);
    },
  };
}

function bareObject(name: string, { type }: FieldConfig): Codec {
  return {
    read() {
      throw new InvalidDataError(`Unknown type ${name}:${type}`);
    },
    write: BOXED_OBJECT.write,
  };
}
