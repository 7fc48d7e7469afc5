import { readdirSync, readFileSync } from 'node:fs';
import { type MediaTools, storeDocument } from '../files/media';
import { Api } from '../schema';

const SAVED = ['heartbeat', 'pinwheel', 'waves', 'balloons'];

/** The GIFs that a search finds, and those that everybody has saved. */
export function seedAnimations(tools: MediaTools): void {
  const { world } = tools;
  for (const fileName of readdirSync(new URL('./media/gifs', import.meta.url)).sort()) {
    const attributes = [
      new Api.DocumentAttributeVideo({ duration: 2, w: 240, h: 180, noSound: true, supportsStreaming: true }),
      new Api.DocumentAttributeFilename({ fileName }),
      new Api.DocumentAttributeAnimated(),
    ];
    const bytes = readFileSync(new URL(`./media/gifs/${fileName}`, import.meta.url));
    const { id } = storeDocument(tools, { bytes, mimeType: 'video/mp4', attributes });
    world.animations.set(fileName.replace('.mp4', ''), id);
  }
  const saved = SAVED.flatMap((name) => world.animations.get(name) ?? []);
  for (const { id, isBot } of world.users.values()) if (!isBot) world.account(id).savedGifs = [...saved];
}

/** What some animated emoji sound like when they are pressed. */
export function seedEmojiSounds(tools: MediaTools): void {
  for (const [emoticon, name] of [
    ['❤', 'heartbeat'],
    ['🎉', 'popper'],
  ]) {
    const bytes = readFileSync(new URL(`./media/sounds/${name}.ogg`, import.meta.url));
    // Clients know no more of these files than their ids: neither where they live nor a reference.
    const document = storeDocument(tools, { bytes, mimeType: 'audio/ogg', attributes: [], dcId: 1 });
    document.fileReference = new Uint8Array();
    tools.world.emojiSounds.set(emoticon, document.id);
  }
}
