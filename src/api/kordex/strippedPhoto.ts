import { fromBase64 } from './bytes';

/**
 * The header that all tiny thumbnails share, so that the server leaves it out: baseline JPEG with the standard tables
 * at quality 20 and colours in full resolution. Height and width are zero until they are filled in.
 */
const HEADER_BASE64 =
  '/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDACgcHiMeGSgjISMtKygwPGRBPDc3PHtYXUlkkYCZlo+AjIqgtObDoKrarYqMyP/L2u71////m8H/' +
  '///6/+b9//j/2wBDASstLTw1PHZBQXb4pYyl+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj4+Pj/wAAR' +
  'CAAAAAADAREAAhEBAxEB/8QAHwAAAQUBAQEBAQEAAAAAAAAAAAECAwQFBgcICQoL/8QAtRAAAgEDAwIEAwUFBAQAAAF9AQIDAAQRBRIhMUEG' +
  'E1FhByJxFDKBkaEII0KxwRVS0fAkM2JyggkKFhcYGRolJicoKSo0NTY3ODk6Q0RFRkdISUpTVFVWV1hZWmNkZWZnaGlqc3R1dnd4eXqDhIWG' +
  'h4iJipKTlJWWl5iZmqKjpKWmp6ipqrKztLW2t7i5usLDxMXGx8jJytLT1NXW19jZ2uHi4+Tl5ufo6erx8vP09fb3+Pn6/8QAHwEAAwEBAQEB' +
  'AQEBAQAAAAAAAAECAwQFBgcICQoL/8QAtREAAgECBAQDBAcFBAQAAQJ3AAECAxEEBSExBhJBUQdhcRMiMoEIFEKRobHBCSMzUvAVYnLRChYk' +
  'NOEl8RcYGRomJygpKjU2Nzg5OkNERUZHSElKU1RVVldYWVpjZGVmZ2hpanN0dXZ3eHl6goOEhYaHiImKkpOUlZaXmJmaoqOkpaanqKmqsrO0' +
  'tba3uLm6wsPExcbHyMnK0tPU1dbX2Nna4uPk5ebn6Onq8vP09fb3+Pn6/9oADAMBAAIRAxEAPwA=';

const HEIGHT_OFFSET = 164;
const WIDTH_OFFSET = 166;
const END_OF_IMAGE = [0xff, 0xd9];
const STRIPPED_MARK = 1;

let header: Uint8Array | undefined;

/**
 * Turns a stripped thumbnail (a mark, height, width, the bare image) into a
 * complete JPEG. Returns other bytes unchanged.
 */
export function strippedPhotoToJpg(bytes: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer> {
  if (bytes.length < 3 || bytes[0] !== STRIPPED_MARK) return bytes;
  header ??= fromBase64(HEADER_BASE64);
  const image = bytes.subarray(3);
  const jpeg = new Uint8Array(header.length + image.length + END_OF_IMAGE.length);
  jpeg.set(header);
  jpeg[HEIGHT_OFFSET] = bytes[1];
  jpeg[WIDTH_OFFSET] = bytes[2];
  jpeg.set(image, header.length);
  jpeg.set(END_OF_IMAGE, header.length + image.length);
  return jpeg;
}
