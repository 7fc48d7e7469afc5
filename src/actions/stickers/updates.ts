import { updateStickerSetEntry } from '../../global/reducers';
import { addUpdateHandler } from '../addUpdateHandler';

addUpdateHandler((global, _actions, update) =>
  update['@type'] === 'updateStickerSet' ? updateStickerSetEntry(global, update.id, update.stickerSet) : undefined,
);
