import { readdirSync, readFileSync } from 'node:fs';
import { type MediaTools, storeDocument } from '../files/media';
import { Api } from '../schema';

const SAVED = ['heartbeat', 'pinwheel', 'waves', 'balloons'];

/** Adds the GIFs that a search finds, and saves some of them for all users. */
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

/** Adds the sounds that some animated emoji play when they are pressed. */
export function seedEmojiSounds(tools: MediaTools): void {
  for (const [emoticon, name] of [
    ['❤', 'heartbeat'],
    ['🎉', 'popper'],
  ]) {
    const bytes = readFileSync(new URL(`./media/sounds/${name}.ogg`, import.meta.url));
    // Clients only get the id of these files. They don't know the data centre or a file reference.
    const document = storeDocument(tools, { bytes, mimeType: 'audio/ogg', attributes: [], dcId: 1 });
    document.fileReference = new Uint8Array();
    tools.world.emojiSounds.set(emoticon, document.id);
  }
}
