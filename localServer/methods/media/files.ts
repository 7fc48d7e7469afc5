/*
 * Takes uploads in parts and serves files piece by piece. Uploaded parts go through `savePart`,
 * which checks size and number, into the server's file store. For downloads, `GetFile` checks the
 * range and `contentsAt` finds the contents for a photo, document, profile photo or sticker set
 * thumbnail. Photos and documents must first pass `checkPlace`. `GetWebFile` serves article
 * pictures and maps, and draws a map when it's first asked for.
 */
import { pictureAt } from '../../bots/articlePictures';
import type { Contents } from '../../files/fileStore';
import { drawMap } from '../../files/map';
import { documentFile, photoFile } from '../../files/media';
import { recordingContents } from '../../files/recording';
import { Api } from '../../schema';
import { badRequest, RequestFailure } from '../failure';
import { limitOf } from '../limits';
import type { Call, On } from '../registry';
import { setOf } from '../stickers/sets';

const ALIGNMENT = 4096;
const BLOCK = 1024 * 1024;
const LONGEST_PART = 512 * 1024;

/** The sizes of photos, largest first. For profile photos, clients only ask for a large or a small one. */
const LARGEST_FIRST = ['y', 'x', 'c', 'm', 'b', 'a', 's'];

/** Uploading and downloading files in parts. */
export function addFileMethods(on: On): void {
  on(Api.upload.SaveFilePart, ({ fileId, filePart, bytes }, call) => savePart(call, fileId, filePart, bytes));

  on(Api.upload.SaveBigFilePart, ({ fileId, filePart, fileTotalParts, bytes }, call) => {
    // Parts are counted from 0, so the last of 10 parts is number 9.
    if (filePart >= fileTotalParts) throw badRequest('FILE_PART_INVALID');
    return savePart(call, fileId, filePart, bytes);
  });

  on(Api.upload.GetFile, ({ location, offset: longOffset, limit, precise }, call) => {
    const offset = Number(longOffset);
    // `precise` lifts only the rule of alignment. The two checks below apply to all requests.
    if (!precise && (offset % ALIGNMENT || limit % ALIGNMENT)) throw badRequest('LIMIT_INVALID');
    if (limit <= 0 || limit > BLOCK) throw badRequest('LIMIT_INVALID');
    // A read must stay within one block of 1 MiB. From offset 1,044,480, a limit of 4096 ends at
    // the last byte of the first block and passes, while 8192 reaches into the second and fails.
    if (Math.floor(offset / BLOCK) !== Math.floor((offset + limit - 1) / BLOCK)) throw badRequest('OFFSET_INVALID');
    return new Api.upload.File({ bytes: contentsAt(call, location).read(offset, limit) });
  });

  on(Api.upload.GetWebFile, ({ location, offset, limit }, call) => {
    if (location instanceof Api.InputWebFileLocation) {
      const picture = pictureAt(location.url);
      if (!picture) throw badRequest('WEBFILE_NOT_AVAILABLE');
      // Past the end of the picture this gives fewer bytes or none, and no error.
      const bytes = picture.subarray(offset, offset + limit);
      return new Api.upload.WebFile({ size: picture.length, mimeType: 'image/jpeg', bytes });
    }
    if (!(location instanceof Api.InputWebFileGeoPointLocation)) throw badRequest('WEBFILE_NOT_AVAILABLE');
    const { geoPoint, w, h, zoom } = location;
    if (!(geoPoint instanceof Api.InputGeoPoint)) throw badRequest('WEBFILE_NOT_AVAILABLE');
    // The name is the key in the file store. Latitudes 52.12341 and 52.12339 both become 52.1234,
    // so they share one map if the rest is equal. Later parts are read from the stored map and fit
    // the first.
    const name = `map_${geoPoint.lat.toFixed(4)}_${geoPoint.long.toFixed(4)}_${w}_${h}_${zoom}`;
    const { files } = call.server;
    if (!files.get(name)) files.put(name, drawMap(geoPoint.lat, geoPoint.long, zoom, w, h));
    const map = files.get(name)!;
    return new Api.upload.WebFile({ size: map.size, mimeType: 'image/jpeg', bytes: map.read(offset, limit) });
  });
}

function savePart(call: Call, fileId: bigint, part: number, bytes: Uint8Array): true {
  if (bytes.length > LONGEST_PART) throw badRequest('FILE_PART_TOO_BIG');
  // A free account may send parts 0 to 3999.
  if (part >= limitOf(call.user, 'fileParts')) throw badRequest('FILE_PARTS_INVALID');
  call.server.files.savePart(String(call.userId), fileId, part, bytes);
  return true;
}

function contentsAt(call: Call, location: Api.TypeInputFileLocation): Contents {
  const { files } = call.server;
  const { world } = call;
  let found: Contents | undefined;
  if (location instanceof Api.InputPhotoFileLocation) {
    const photo = world.photos.get(location.id);
    checkPlace(call, photo, location);
    found = files.get(photoFile(location.id, location.thumbSize));
  } else if (location instanceof Api.InputDocumentFileLocation) {
    const document = world.documents.get(location.id);
    checkPlace(call, document, location);
    // A recording has no stored main file to look up: its contents are made from its length in
    // seconds. Its thumbnails, and documents that aren't recordings, come from the store.
    const seconds = location.thumbSize ? undefined : world.recordings.get(location.id);
    found = seconds ? recordingContents(seconds) : files.get(documentFile(location.id, location.thumbSize));
  } else if (location instanceof Api.InputPeerPhotoFileLocation) {
    const photo = world.photos.get(location.photoId);
    checkPlace(call, photo);
    // Takes the nearest size that is stored. With y, m and a present, a large photo gives y and a
    // small one gives a.
    const sizes = location.big ? LARGEST_FIRST : LARGEST_FIRST.toReversed();
    const type = sizes.find((size) => files.get(photoFile(location.photoId, size)));
    found = type === undefined ? undefined : files.get(photoFile(location.photoId, type));
  } else {
    const { set, documentIds } = setOf(call, location.stickerset);
    // A set without a thumbnail of its own is shown by its first sticker.
    found = files.get(documentFile(set.thumbDocumentId ?? documentIds[0]));
  }
  if (!found) throw badRequest('LOCATION_INVALID');
  return found;
}

/** A file can be loaded only from its own data centre, and only with a current file reference. */
function checkPlace(
  call: Call,
  file: Api.Photo | Api.Document | undefined,
  asked?: { accessHash: bigint; fileReference: Uint8Array },
): void {
  if (!file || (asked && asked.accessHash !== file.accessHash)) throw badRequest('LOCATION_INVALID');
  // Code 303 sends the client to the right data centre, such as `FILE_MIGRATE_4` for a file in
  // number 4. This comes before the reference check, so a client in the wrong place is redirected
  // first.
  if (file.dcId !== call.caller.dc.id) throw new RequestFailure(303, `FILE_MIGRATE_${file.dcId}`);
  if (asked) checkReference(asked, file);
}

export function checkReference(asked: { fileReference: Uint8Array }, file: Api.Photo | Api.Document): void {
  // Compares the bytes, since `===` on two arrays would only tell whether they're the same object.
  if (!Buffer.from(asked.fileReference).equals(file.fileReference)) throw badRequest('FILE_REFERENCE_EXPIRED');
}
