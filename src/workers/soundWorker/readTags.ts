/*
 * Parses a sound file and picks out its duration, names and cover.
 */
import { parseBlob, selectCover } from 'music-metadata';

type SoundTags = { duration: number; title?: string; performer?: string; cover?: Blob };

export async function readTags(file: Blob): Promise<SoundTags> {
  const { common, format } = await parseBlob(file, { duration: true });
  const cover = selectCover(common.picture);
  // An unknown duration becomes 0, while other missing tags stay `undefined`.
  return {
    duration: format.duration ?? 0,
    title: common.title,
    performer: common.artist,
    cover: cover ? new Blob([new Uint8Array(cover.data)], { type: cover.format }) : undefined,
  };
}
