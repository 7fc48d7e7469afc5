/*
 * Shows one row for the custom emoji set of a message, but only if its emoji come from exactly one
 * set. The selector looks up the set, an effect requests it if it's missing, and placeholders fill
 * the row until it arrives.
 */
import Vexel, { memo, useDeferredEffect, useTranslateFunction } from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { selectMessageCustomEmojiSets, selectStickerSet } from '../../../../global/selectors';
import type { AppMessage, AppStickerSet, AppStickerSetInfo } from '../../../../shared/types';
import { renderText } from '../../../common/helpers/renderText';
import MenuItem from '../../../ui/menus/MenuItem';
import MenuSeparator from '../../../ui/menus/MenuSeparator';
import Skeleton from '../../../ui/placeholders/Skeleton';

type OwnProps = { message: AppMessage; onClose: () => void };

type StateProps = { setsInfo?: readonly AppStickerSetInfo[]; stickerSet?: AppStickerSet };

/** Names the set that the emoji in the text come from, and leads to it. */
const EmojiSetMenuItem = ({ setsInfo, stickerSet, onClose }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Undefined both when the sets aren't known yet and when there are none or several. The check of
  // setsInfo further down tells these cases apart.
  const setInfo = setsInfo?.length === 1 ? setsInfo[0] : undefined;
  const isMissing = setInfo && !stickerSet;

  // Depends on the flag alone, so further renders during loading don't repeat the request.
  useDeferredEffect(() => {
    if (isMissing) getActions().loadStickers({ stickerSetInfo: setInfo });
  }, [isMissing]);

  // With zero or two sets nothing is shown, not even the separator. While setsInfo is undefined,
  // the placeholders stay.
  if (setsInfo && !setInfo) return undefined;

  // The set is certain to exist here, because the item with this handler is rendered only once
  // stickerSet is there.
  function openSet() {
    onClose();
    getActions().openStickerSet({ stickerSetInfo: { shortName: stickerSet!.shortName } });
  }

  return (
    <>
      <MenuSeparator />
      {stickerSet ? (
        <MenuItem className="menu-custom-emoji-sets" withWrap onClick={openSet}>
          <span>
            {renderText(translate('MessageContainsEmojiPack', stickerSet.title), ['simple_markdown', 'emoji'])}
          </span>
        </MenuItem>
      ) : (
        <div className="menu-loading-row">
          <Skeleton inline />
          <Skeleton inline />
        </div>
      )}
    </>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { message }): StateProps => {
    const setsInfo = selectMessageCustomEmojiSets(global, message);
    return { setsInfo, stickerSet: setsInfo?.length === 1 ? selectStickerSet(global, setsInfo[0]) : undefined };
  })(EmojiSetMenuItem),
);
