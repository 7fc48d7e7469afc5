/*
 * Serves wallpapers and the palette for names. Wallpapers are pairs of slug and document id, held
 * in a list of the world that everyone sees and in a map of each account. Uploading stores a
 * document and adds it to the account's map, and the listing joins both.
 */
import { pictureSize, storeDocument } from '../../files/media';
import { Api } from '../../schema';
import { uploadedBytes } from '../media/incomingMedia';
import type { On } from '../registry';

/** The colours that users can choose for their names, as RGB numbers for the light and the dark theme. */
const PEER_COLORS: [light: number[], dark?: number[]][] = [
  [[0xcc5049]],
  [[0xd67722]],
  [[0x955cdb]],
  [[0x40a920]],
  [[0x309eba]],
  [[0x368ad1]],
  [[0xc7508b]],
  [
    [0xe15052, 0xf9ae63],
    [0xff9380, 0x992f37],
  ],
  [
    [0xe0802b, 0xfac534],
    [0xecb04e, 0xc35714],
  ],
  [
    [0xa05ff3, 0xf48fff],
    [0xc697ff, 0x5e31c8],
  ],
  [
    [0x27a910, 0xa7dc57],
    [0xa7eb6e, 0x167e2d],
  ],
  [
    [0x27acce, 0x82e8d6],
    [0x40d8d0, 0x045c7f],
  ],
  [
    [0x3391d4, 0x7dd3f0],
    [0x52bfff, 0x0b5494],
  ],
  [
    [0xdd4371, 0xffbe9f],
    [0xff86a6, 0x8e366e],
  ],
];

export function addAppearanceMethods(on: On): void {
  on(Api.account.GetWallPapers, (_request, call) => {
    const { world, userId } = call;
    const own = world.account(userId).wallPapers ?? [];
    // The common wallpapers come first, then the user's own. An entry whose document cannot be
    // found is left out.
    const wallpapers = [...world.wallPapers.entries(), ...own].flatMap(([slug, id]) => {
      const document = world.documents.get(id);
      return document ? new Api.WallPaper({ slug, document }) : [];
    });
    return new Api.account.WallPapers({ hash: BigInt(wallpapers.length), wallpapers });
  });

  on(Api.account.UploadWallPaper, ({ file, mimeType }, call) => {
    const bytes = uploadedBytes(call, file);
    // If no size can be read from the bytes, the document gets neither a size attribute nor a
    // thumbnail. Otherwise the thumbnail holds the same full bytes.
    const size = pictureSize(bytes);
    const document = storeDocument(call.server, {
      bytes,
      mimeType,
      attributes: size ? [new Api.DocumentAttributeImageSize({ w: size.width, h: size.height })] : [],
      thumb: size && { type: 'm', ...size, bytes },
    });
    const slug = call.world.randomText(9);
    const account = call.world.account(call.userId);
    // An account without wallpapers starts from an empty map, as new Map accepts undefined. The
    // account gets a new map, not a change to the old one.
    account.wallPapers = new Map(account.wallPapers).set(slug, document.id);
    call.world.accounts.changed(call.userId);
    return new Api.WallPaper({ slug, document });
  });

  on(Api.help.GetPeerColors, ({ hash }) => {
    if (hash === PEER_COLORS.length) return new Api.help.PeerColorsNotModified();
    // Ids are positions in the palette: 0 to 6 are sent without colours, and from 7 on both the
    // light and the dark set go out.
    return new Api.help.PeerColors({
      hash: PEER_COLORS.length,
      colors: PEER_COLORS.map(
        ([light, dark], colorId) =>
          new Api.help.PeerColorOption({
            colorId,
            // Clients draw the first seven in colours of their own theme.
            colors: colorId < 7 ? undefined : new Api.help.PeerColorSet({ colors: light }),
            darkColors: dark && new Api.help.PeerColorSet({ colors: dark }),
          }),
      ),
    });
  });
}
