/*
 * Makes protocol objects for tests out of defaults. The given fields are spread last, so they win
 * over the defaults, even when given as `undefined`.
 */
import { Api } from '../src/api/kordex';

/**
 * The first argument of a class's constructor, without the `undefined` of an optional one.
 * `never[]` accepts constructors with any parameters.
 */
type FieldsOf<Class extends abstract new (...fields: never[]) => unknown> = NonNullable<
  ConstructorParameters<Class>[0]
>;

// Makers of protocol objects with many required fields. Tests only give the fields that matter to them.

export function makeProtocolDocument(fields: Partial<FieldsOf<typeof Api.Document>> = {}) {
  return new Api.Document({
    id: 77n,
    accessHash: 7n,
    fileReference: new Uint8Array(),
    date: 1_700_000_000,
    mimeType: 'application/pdf',
    size: 1000n,
    dcId: 2,
    attributes: [],
    ...fields,
  });
}

export function makeProtocolPhoto(fields: Partial<FieldsOf<typeof Api.Photo>> = {}) {
  // The list of sizes is new in each call, so tests don't share it.
  return new Api.Photo({
    id: 55n,
    accessHash: 5n,
    fileReference: new Uint8Array(),
    sizes: [new Api.PhotoSize({ type: 'x', w: 800, h: 600, size: 9000 })],
    dcId: 2,
    ...fields,
  });
}

export function makeProtocolChannel(fields: Partial<FieldsOf<typeof Api.Channel>> = {}) {
  return new Api.Channel({
    id: 1234567890n,
    accessHash: 9n,
    title: 'Weather',
    photo: new Api.ChatPhotoEmpty(),
    date: 1_700_000_000,
    ...fields,
  });
}
