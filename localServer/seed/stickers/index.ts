/*
 * Stores every planned sticker set in the world, with its animations, thumbnails and extras. For
 * each plan the documents are made first, then the set that refers to them by id. Leading stickers
 * of a plan may get an effect animation as well, and the reactions set also gets still pictures.
 */
import { gzipSync } from 'node:zlib';
import { documentFile, type MediaTools, storeDocument } from '../../files/media';
import { Api } from '../../schema';
import { animate } from './animation';
import { PLANS, type SetPlan } from './plans';
import { drawSign } from './signs';

const MIME_TYPE = 'application/x-vxsticker';
/**
 * Used both for the stored file and for the `VideoSize` that announces it. The two have to agree,
 * or the effect can't be found by its type.
 */
const EFFECT_SIZE = 'f';

export function seedStickers(tools: MediaTools): void {
  for (const [i, plan] of PLANS.entries()) seedSet(tools, plan, BigInt(9000 + i));
}

/**
 * A caller that adds a set of its own needs an unused id, because an existing entry would be
 * replaced. `seedStickers` takes 9000 to 9012. Documents get the id times 100 plus their index, so
 * the hundred stickers of set 9011 fill 901100 to 901199 exactly.
 */
export function seedSet(tools: MediaTools, plan: SetPlan, id: bigint): void {
  const { world } = tools;
  const accessHash = world.randomLong();
  const stickerset = new Api.InputStickerSetID({ id, accessHash });
  // An entry without a motion passes undefined, which makes `animate` fall back to breathing.
  const documents = plan.stickers.map(([alt, mood, colour, motion], i) => {
    const document = storeDocument(tools, {
      id: id * 100n + BigInt(i),
      bytes: gzipSync(JSON.stringify(animate(mood, colour, motion))),
      mimeType: MIME_TYPE,
      thumb: drawSign(mood, colour),
      attributes: [
        new Api.DocumentAttributeImageSize({ w: 512, h: 512 }),
        plan.isEmoji
          ? new Api.DocumentAttributeCustomEmoji({ free: !plan.isPaid, alt, stickerset })
          : new Api.DocumentAttributeSticker({ alt, stickerset }),
        new Api.DocumentAttributeFilename({ fileName: 'AnimatedSticker.vxs' }),
      ],
    });
    // Counts from the front: with `effects` at 3, the stickers at 0, 1 and 2 get one. A plan
    // without the field gets none.
    if (i < (plan.effects ?? 0)) addEffect(tools, document);
    return document;
  });
  const emoticons = [...new Set(plan.stickers.map(([emoticon]) => emoticon))];
  world.stickerSets.set(id, {
    purpose: plan.purpose,
    documentIds: documents.map((document) => document.id),
    stills: plan.purpose === 'Reactions' ? storeStills(tools, plan, id) : undefined,
    packs: emoticons.map(
      (emoticon) =>
        new Api.StickerPack({
          emoticon,
          documents: documents.filter((_, i) => plan.stickers[i][0] === emoticon).map((document) => document.id),
        }),
    ),
    set: new Api.StickerSet({
      animated: true,
      emojis: plan.isEmoji,
      id,
      accessHash,
      title: plan.title,
      shortName: plan.shortName,
      thumbDocumentId: plan.isEmoji ? documents[0].id : undefined,
      count: documents.length,
    }),
  });
}

/** Adds an animation that plays once around the sticker. */
function addEffect({ files }: MediaTools, document: Api.Document): void {
  const bytes = gzipSync(JSON.stringify(animate('star', [1, 0.85, 0.35], 'burst')));
  files.put(documentFile(document.id, EFFECT_SIZE), bytes);
  // The size is that of the gzipped bytes, as stored, not of the JSON.
  document.videoThumbs = [new Api.VideoSize({ type: EFFECT_SIZE, w: 512, h: 512, size: bytes.length })];
}

/** Adds a still picture for each reaction. Menus show these until the pointer comes near. */
function storeStills(tools: MediaTools, { stickers }: SetPlan, setId: bigint): Record<string, bigint> {
  // Ids start 50 above those of the animations in the set, so this works for sets of up to 50
  // stickers.
  return Object.fromEntries(
    stickers.map(([emoticon, mood, colour], i) => {
      const still = drawSign(mood, colour);
      const attributes = [new Api.DocumentAttributeImageSize({ w: still.width, h: still.height })];
      const source = {
        id: setId * 100n + 50n + BigInt(i),
        bytes: still.bytes,
        mimeType: 'image/png',
        attributes,
        thumb: still,
      };
      return [emoticon, storeDocument(tools, source).id];
    }),
  );
}
