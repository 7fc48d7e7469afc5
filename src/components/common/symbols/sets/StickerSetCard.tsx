/*
 * Renders one list row for a set of stickers or custom emoji and opens the set when the row is
 * clicked. A parent passes just the id; the wrapper at the end looks up the set and the playback
 * permission in the global state, and the row draws from these.
 */
import Vexel, { memo, type ObserveFn, useStableCallback, useTranslateFunction } from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { selectCanPlayAnimatedEmojis, selectStickerSet } from '../../../../global/selectors';
import type { AppStickerSet } from '../../../../shared/types';
import ListItem from '../../../ui/lists/ListItem';
import { renderText } from '../../helpers/renderText';
import StickerSetCover from './StickerSetCover';
import './StickerSetCard.scss';

type OwnProps = { setId: string; observe: ObserveFn };
type StateProps = { set?: AppStickerSet; canPlay: boolean };

const COVER_SIZE = 40;

/** A row that opens a sticker set. */
const StickerSetCard = ({ observe, set, canPlay }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The assertions on `set` hold because this handler is only attached to the row below, which
  // isn't rendered without a set.
  const open = useStableCallback(() =>
    getActions().openStickerSet({ stickerSetInfo: { id: set!.id, accessHash: set!.accessHash } }),
  );
  // The state may have no set with this id. The check has to stay below the hooks, which must run
  // in the same order on each render.
  if (!set) return undefined;

  return (
    <ListItem
      className="StickerSetCard"
      multiline
      leftElement={<StickerSetCover set={set} size={COVER_SIZE} noPlay={!canPlay} observe={observe} />}
      onClick={open}
    >
      <span className="title">{renderText(set.title)}</span>
      <span className="subtitle">
        {set.isEmoji ? translate('EmojiCount', set.count, 'i') : translate('StickerPack.StickerCount', set.count, 'i')}
      </span>
    </ListItem>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { setId }): StateProps => ({
      set: selectStickerSet(global, setId),
      canPlay: selectCanPlayAnimatedEmojis(global),
    }),
  )(StickerSetCard),
);
