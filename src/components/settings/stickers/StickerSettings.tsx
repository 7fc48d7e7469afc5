/*
 * Shows the options for stickers, the ways to the screens for custom emoji and the quick reaction,
 * and the added sticker sets. The values are read from several parts of the global state.
 * Checkboxes write back through `setSettingOption`, while the two rows only ask the parent to open
 * another screen. The parts that depend on loaded data appear on their own as soon as it arrives.
 */
import Vexel, { memo, REM, useIntersectionPool, usePersistentRef, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { UserSettings } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { AppAvailableReaction, AppReaction } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import ReactionStaticEmoji from '../../common/reactions/ReactionStaticEmoji';
import type { ScreenProps } from '../../common/screens/screenTable';
import StickerSetCard from '../../common/symbols/sets/StickerSetCard';
import Checkbox from '../../ui/choices/Checkbox';
import ListItem from '../../ui/lists/ListItem';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'onScreenSelect'>;
type StateProps = Pick<UserSettings, 'shouldSuggestStickers' | 'shouldUpdateStickerSetOrder'> & {
  /**
   * These are the ids of the sticker sets. For custom emoji only the number of sets is needed
   * here, as their list has its own screen.
   */
  setIds?: readonly string[];
  emojiSetsCount?: number;
  defaultReaction?: AppReaction;
  availableReactions?: readonly AppAvailableReaction[];
};

/**
 * Sizes the icon in the row of the quick reaction, which stands where other rows have an ordinary
 * icon.
 */
const REACTION_SIZE = 1.5 * REM;

const StickerSettings = ({
  isActive,
  onScreenSelect,
  shouldSuggestStickers,
  shouldUpdateStickerSetOrder,
  setIds,
  emojiSetsCount,
  defaultReaction,
  availableReactions,
}: OwnProps & StateProps) => {
  const { setSettingOption } = getActions();
  const translate = useTranslateFunction();
  const rootRef = usePersistentRef<HTMLDivElement>();
  // All cards share this observer. It measures against the scrolling element and is disabled while
  // another screen is active.
  const { observe } = useIntersectionPool({ rootRef, isDisabled: !isActive });

  // The number of emoji sets is left out both when it is unknown and when it is 0. The row of the
  // quick reaction needs a default reaction to draw its icon, so it is missing until there is one.
  // The list of sets is tested with `Boolean`, because a bare length of 0 would be passed on as
  // content. That test doesn't narrow the type, hence the assertion on `setIds` inside the
  // section.
  return (
    <div ref={rootRef} className="custom-scroll">
      <section>
        <Checkbox
          label={translate('SuggestStickers')}
          checked={shouldSuggestStickers}
          onCheck={(isOn) => setSettingOption({ shouldSuggestStickers: isOn })}
        />
        <ListItem
          icon="smile"
          rightElement={emojiSetsCount ? <span className="row-value">{emojiSetsCount}</span> : undefined}
          onClick={() => onScreenSelect(SettingsScreens.CustomEmoji)}
        >
          {translate('StickersList.EmojiItem')}
        </ListItem>
        {defaultReaction && (
          <ListItem
            leftElement={
              <ReactionStaticEmoji
                className="row-icon"
                reaction={defaultReaction}
                availableReactions={availableReactions}
                size={REACTION_SIZE}
              />
            }
            onClick={() => onScreenSelect(SettingsScreens.QuickReaction)}
          >
            {translate('DoubleTapSetting')}
          </ListItem>
        )}
      </section>
      <section>
        <h4>{translate('InstalledStickers.DynamicPackOrder')}</h4>
        <Checkbox
          label={translate('InstalledStickers.DynamicPackOrder')}
          checked={shouldUpdateStickerSetOrder}
          onCheck={(isOn) => setSettingOption({ shouldUpdateStickerSetOrder: isOn })}
        />
        <p className="hint">{translate('InstalledStickers.DynamicPackOrderInfo')}</p>
      </section>
      {Boolean(setIds?.length) && (
        <section>
          <h4>{translate('ChooseStickerMyStickerSets')}</h4>
          {setIds!.map((id) => (
            <StickerSetCard key={id} setId={id} observe={observe} />
          ))}
          <p className="hint">{renderText(translate('StickersBotInfo'), ['links'])}</p>
        </section>
      )}
    </div>
  );
};

/**
 * Connects the screen to the global state, so changes made on the emoji and quick reaction screens
 * also show in the rows here.
 */
export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { shouldSuggestStickers, shouldUpdateStickerSetOrder } = global.settings.byKey;
    // `stickers` and `customEmojis` both have a list of added ids. The first is passed on whole,
    // while the second is reduced to its length, which stays undefined until that list is loaded.
    return {
      shouldSuggestStickers,
      shouldUpdateStickerSetOrder,
      setIds: global.stickers.added.setIds,
      emojiSetsCount: global.customEmojis.added.setIds?.length,
      defaultReaction: global.config?.defaultReaction,
      availableReactions: global.availableReactions,
    };
  })(StickerSettings),
);
