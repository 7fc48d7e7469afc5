/*
 * Stores photos and documents in two places: their bytes go to the file store under names made
 * from the id, and their descriptions go to the world. The store and copy functions must agree on
 * these names, so all of them use photoFile and documentFile. pictureSize stands apart from this:
 * it reads only the header of a picture, and for a JPEG walks through the segments up to the frame
 * header, noting on the way whether the photo has to be turned.
 */
import { Api } from '../schema';
import type { World } from '../world/world';
import type { FileStore } from './fileStore';
import { recordingSize } from './recording';

export type MediaTools = { world: World; files: FileStore };

export type PhotoVariant = { type: string; width: number; height: number; bytes: Uint8Array };

/** The data centre that stores photos and documents for which no other was chosen. */
const DEFAULT_DC = 2;
const EXIF_START = 6;
const EXIF_ENTRY_BYTES = 12;
const EXIF_ORIENTATION = 0x0112;
/**
 * Orientations 5 to 8 swap width and height, while 1 to 4 only mirror the picture or turn it
 * upside down.
 */
const FIRST_SIDEWAYS_ORIENTATION = 5;

export function storePhoto(
  { world, files }: MediaTools,
  variants: PhotoVariant[],
  { stripped, dcId = DEFAULT_DC, id = world.randomLong() }: { stripped?: Uint8Array; dcId?: number; id?: bigint } = {},
): Api.Photo {
  // The stripped preview travels inside the photo object itself, so no file is stored for its
  // type.
  const sizes: Api.TypePhotoSize[] = stripped ? [new Api.PhotoStrippedSize({ type: 'i', bytes: stripped })] : [];
  for (const { type, width, height, bytes } of variants) {
    files.put(photoFile(id, type), bytes);
    sizes.push(new Api.PhotoSize({ type, w: width, h: height, size: bytes.length }));
  }
  const photo = new Api.Photo({
    id,
    accessHash: world.randomLong(),
    fileReference: fileReference(world),
    sizes,
    dcId,
  });
  return world.photos.set(id, photo);
}

/** Copies a photo under a new id, so that it stays when the user deletes the one from which it was made. */
export function copyPhoto({ world, files }: MediaTools, photo: Api.Photo): Api.Photo {
  const id = world.randomLong();
  const types = [...photo.sizes, ...(photo.videoSizes ?? [])].flatMap((size) => ('type' in size ? size.type : []));
  for (const type of types) {
    // The stripped size has a type but no file, so a missing file is skipped and not treated as an
    // error.
    const contents = files.get(photoFile(photo.id, type));
    if (contents) files.put(photoFile(id, type), contents.read(0, contents.size));
  }
  return world.photos.set(id, new Api.Photo({ ...photo, id }));
}

/** Copies a document under a new id, so that clients have to load it again. */
export function copyDocument({ world, files }: MediaTools, document: Api.Document): Api.Document {
  const id = world.randomLong();
  const thumbTypes = (document.thumbs ?? []).map((thumb) => ('type' in thumb ? thumb.type : undefined));
  for (const type of [undefined, ...thumbTypes]) {
    const contents = files.get(documentFile(document.id, type));
    // Hands over the contents object instead of its bytes, so a large document isn't read into
    // memory here.
    if (contents) files.putVirtual(documentFile(id, type), contents);
  }
  return world.documents.set(id, new Api.Document({ ...document, id }));
}

export type DocumentSource = {
  bytes: Uint8Array;
  mimeType: string;
  attributes: Api.TypeDocumentAttribute[];
  thumb?: PhotoVariant;
  stripped?: Uint8Array;
  dcId?: number;
  id?: bigint;
};

export function storeDocument({ world, files }: MediaTools, source: DocumentSource): Api.Document {
  const { bytes, mimeType, attributes, thumb, stripped, dcId = DEFAULT_DC, id = world.randomLong() } = source;
  files.put(documentFile(id), bytes);
  const thumbs: Api.TypePhotoSize[] = stripped ? [new Api.PhotoStrippedSize({ type: 'i', bytes: stripped })] : [];
  if (thumb) {
    files.put(documentFile(id, thumb.type), thumb.bytes);
    thumbs.push(new Api.PhotoSize({ type: thumb.type, w: thumb.width, h: thumb.height, size: thumb.bytes.length }));
  }
  const document = new Api.Document({
    id,
    accessHash: world.randomLong(),
    fileReference: fileReference(world),
    date: world.now(),
    mimeType,
    size: BigInt(bytes.length),
    thumbs: thumbs.length ? thumbs : undefined,
    dcId,
    attributes,
  });
  return world.documents.set(id, document);
}

/** Adds a recording that can last for hours. Its sound is computed, so it needs no space. */
export function offerRecording(
  tools: MediaTools,
  seconds: number,
  { title, performer, fileName }: { title: string; performer?: string; fileName: string },
): Api.Document {
  const document = storeDocument(tools, {
    bytes: new Uint8Array(),
    mimeType: 'audio/wav',
    attributes: [
      new Api.DocumentAttributeAudio({ duration: seconds, title, performer }),
      new Api.DocumentAttributeFilename({ fileName }),
    ],
  });
  // storeDocument has derived a size of 0 from the empty bytes. For 60 seconds the real one is 44
  // + 60 * 8000 * 2 = 960044.
  document.size = BigInt(recordingSize(seconds));
  tools.world.recordings.set(document.id, seconds);
  return document;
}

export function photoFile(id: bigint, type: string): string {
  // A negative id and its unsigned form give the same name: -1 becomes 18446744073709551615.
  return `photo_${BigInt.asUintN(64, id)}_${type}`;
}

export function documentFile(id: bigint, thumbType = ''): string {
  return `document_${BigInt.asUintN(64, id)}${thumbType && `_${thumbType}`}`;
}

/** The current file reference. A client with an older one has to load the message of the file again. */
export function fileReference(world: World): Uint8Array<ArrayBuffer> {
  return new Uint8Array(Uint32Array.of(world.settings.get('referenceEdition') ?? 1).buffer);
}

/** Reads the width and height at which a JPEG, PNG, GIF or WebP file is shown. */
export function pictureSize(bytes: Uint8Array): { width: number; height: number } | undefined {
  const data = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length);
  // The furthest fixed read below ends at byte 29, so shorter input is refused before a read can
  // throw.
  if (data.length < 30) return undefined;
  if (data.readUInt32BE(0) === 0x89504e47) return { width: data.readUInt32BE(16), height: data.readUInt32BE(20) };
  if (data.toString('latin1', 0, 3) === 'GIF') return { width: data.readUInt16LE(6), height: data.readUInt16LE(8) };
  if (data.toString('latin1', 8, 16) === 'WEBPVP8 ') {
    // Only the low 14 bits hold the size. The two above them are a scaling hint.
    return { width: data.readUInt16LE(26) & 0x3fff, height: data.readUInt16LE(28) & 0x3fff };
  }
  if (data.toString('latin1', 8, 16) === 'WEBPVP8X') {
    // This header stores each side less one, in three bytes: 59 stands for a width of 60.
    return { width: data.readUIntLE(24, 3) + 1, height: data.readUIntLE(27, 3) + 1 };
  }
  return data.readUInt16BE(0) === 0xffd8 ? jpegSize(data) : undefined;
}

function jpegSize(data: Buffer): { width: number; height: number } | undefined {
  let offset = 2;
  let isTurned = false;
  // Leaves room for the frame fields, which end at offset + 8. A cut file ends the loop, and the
  // result is undefined.
  while (offset + 9 < data.length && data[offset] === 0xff) {
    const marker = data[offset + 1];
    // The stored length counts its own two bytes but not the marker. Even a length of 0 moves on
    // by two bytes, so the loop ends.
    const end = offset + 2 + data.readUInt16BE(offset + 2);
    // Other kinds of metadata use the same marker, so there can be several such segments, and one
    // that asks for a turn is enough.
    if (marker === 0xe1) isTurned ||= isTurnedSideways(data.subarray(offset + 4, end));
    // The three exceptions lie in the range of frame markers but carry tables or are reserved, so
    // their bytes hold no size.
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) {
      const [height, width] = [data.readUInt16BE(offset + 5), data.readUInt16BE(offset + 7)];
      return isTurned ? { width: height, height: width } : { width, height };
    }
    offset = end;
  }
  return undefined;
}

/** Cameras store upright photos lying on their side, with a note that viewers have to turn them. */
function isTurnedSideways(notes: Buffer): boolean {
  if (notes.toString('latin1', 0, 4) !== 'Exif' || notes.length < EXIF_START + 10) return false;
  const exif = notes.subarray(EXIF_START);
  const isLittleEndian = exif[0] === 0x49;
  // Offsets come from the file and may point anywhere. A read past the end gives 0, which matches
  // no entry, so a cut note counts as not turned.
  const read = (offset: number, bytes: 2 | 4) =>
    offset + bytes > exif.length ? 0 : isLittleEndian ? exif.readUIntLE(offset, bytes) : exif.readUIntBE(offset, bytes);

  const entries = read(4, 4) + 2;
  const count = read(entries - 2, 2);
  for (let entry = entries; entry < entries + count * EXIF_ENTRY_BYTES; entry += EXIF_ENTRY_BYTES) {
    // The value follows two bytes of tag, two of type and four of count. A 6 gives true, a 3 gives
    // false.
    if (read(entry, 2) === EXIF_ORIENTATION) return read(entry + 8, 2) >= FIRST_SIDEWAYS_ORIENTATION;
  }
  return false;
}
