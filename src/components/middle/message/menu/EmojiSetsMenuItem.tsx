/*
 * Shows a row about the custom emoji sets of a message, whatever their number. The selector
 * reports whether all sets are in the global state, an effect requests them if not, and
 * placeholders stand in until then. A press reads the sets afresh and opens them.
 */
import Vexel, { memo, useDeferredEffect, useTranslateFunction } from '../../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../../global';
import { selectMessageCustomEmojiSets, selectStickerSet } from '../../../../global/selectors';
import type { AppMessage, AppStickerSetInfo } from '../../../../shared/types';
import { renderText } from '../../../common/helpers/renderText';
import MenuItem from '../../../ui/menus/MenuItem';
import MenuSeparator from '../../../ui/menus/MenuSeparator';
import Skeleton from '../../../ui/placeholders/Skeleton';

type OwnProps = { message: AppMessage; onClose: () => void };

type StateProps = { setsInfo?: readonly AppStickerSetInfo[]; areSetsKnown?: boolean; firstTitle?: string };

/** The menu item that names the set of the custom emoji in the text, or the number of sets. A press opens them. */
const EmojiSetsMenuItem = ({ setsInfo, areSetsKnown, firstTitle = '', onClose }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // False while setsInfo itself is undefined, as there is nothing to request yet.
  const areMissing = setsInfo && !areSetsKnown;

  // One missing set is enough to request all: with 5 known and 6 missing, both are asked for.
  useDeferredEffect(() => {
    if (!areMissing) return;
    for (const stickerSetInfo of setsInfo) getActions().loadStickers({ stickerSetInfo });
  }, [areMissing]);

  // An empty list means that the text has no sets to name, so the separator is left out too.
  if (setsInfo && !setsInfo.length) return undefined;

  function openSets() {
    // Each lookup succeeds because the item can be pressed only when areSetsKnown is true.
    const sets = setsInfo!.map((info) => selectStickerSet(getGlobal(), info)!);
    onClose();
    // A single set opens by its short name, several by their ids in the order of setsInfo.
    if (sets.length === 1) getActions().openStickerSet({ stickerSetInfo: { shortName: sets[0].shortName } });
    else getActions().openCustomEmojiSets({ setIds: sets.map(({ id }) => id) });
  }

  return (
    <>
      <MenuSeparator />
      {setsInfo && areSetsKnown ? (
        <MenuItem className="menu-custom-emoji-sets" withWrap onClick={openSets}>
          <span>
            {setsInfo.length === 1
              ? renderText(translate('MessageContainsEmojiPack', firstTitle), ['simple_markdown', 'emoji'])
              : renderText(translate('MessageContainsEmojiPacks', setsInfo.length), ['simple_markdown'])}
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
    // For an empty list, every gives true and the title is undefined, but the component returns
    // before using either.
    return {
      setsInfo,
      areSetsKnown: setsInfo?.every((info) => selectStickerSet(global, info)),
      firstTitle: setsInfo?.length ? selectStickerSet(global, setsInfo[0])?.title : undefined,
    };
  })(EmojiSetsMenuItem),
);
