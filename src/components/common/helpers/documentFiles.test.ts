/*
 * Checks the size texts, extensions and colors of files, mainly at the borders between units.
 */
import { expect, test } from 'vitest';
import { formatFileSize, getColorFromExtension, getFileExtension } from './documentFiles';

// The borders are exclusive: exactly half a megabyte is still in KB, and one more byte changes the
// unit.
test.each([
  [0, '0.0 KB'],
  [11, '11 B'],
  [524_288, '512.0 KB'],
  [524_289, '0.5 MB'],
  [536_870_912, '512.0 MB'],
  [536_870_913, '0.5 GB'],
])('%i bytes are %s', (bytes, text) => {
  expect(formatFileSize(bytes)).toBe(text);
});

// The MIME type only counts for names without a dot.
test.each([
  ['a.tar.gz', 'application/gzip', 'gz', 'orange'],
  ['archive', 'application/zip', 'zip', 'orange'],
  ['paper.pdf', '', 'pdf', 'red'],
  ['PAPER.PDF', '', 'PDF', 'default'],
  ['table.xlsx', '', 'xlsx', 'green'],
])('%s of type "%s" has the extension %s and is %s', (fileName, mimeType, extension, color) => {
  expect(getFileExtension(fileName, mimeType)).toBe(extension);
  expect(getColorFromExtension(extension)).toBe(color);
});
