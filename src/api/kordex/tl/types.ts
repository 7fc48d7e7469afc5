/*
 * Describes what protocol objects and their classes have in common, for the compiler only. An
 * object writes itself to a writer, its class makes one from fields or from a reader, and a
 * request also reads its own answer.
 */
import type { BinaryReader } from './reader';
import type { BinaryWriter } from './writer';

/** The properties that every protocol object has beside its fields. Copies in other threads keep them. */
export interface TlObject<ClassName extends string = string> {
  readonly CONSTRUCTOR_ID: number;
  readonly SUBCLASS_OF_ID: number;
  readonly className: ClassName;
  readonly classType: 'constructor' | 'request';
  getBytes(): Uint8Array<ArrayBuffer>;
  writeTo(writer: BinaryWriter): void;
}

export interface TlRequest<Answer = unknown, ClassName extends string = string> extends TlObject<ClassName> {
  readonly classType: 'request';
  readResult(reader: BinaryReader): Answer;
}

/**
 * Infers the answer from the return type of `readResult`, so a caller needs to give only the
 * request. Anything without that method gives `never`.
 */
export type AnswerOf<Request> = Request extends { readResult(reader: BinaryReader): infer Answer } ? Answer : never;

export interface TlClass<Instance = TlObject, Arguments extends unknown[] = [fields?: Record<string, unknown>]> {
  new (...fields: Arguments): Instance;
  readonly prototype: Instance;
  readonly CONSTRUCTOR_ID: number;
  readonly SUBCLASS_OF_ID: number;
  readonly className: string;
  readonly classType: 'constructor' | 'request';
  fromReader(reader: BinaryReader): Instance;
}

/**
 * Allows no argument or an empty object; a named field is a type error.
 */
export type NoFields = [fields?: Record<string, never>];
