/*
 * Shows the added custom emoji sets together with the option to suggest such emoji. The sets and
 * the option come from the global state, and a change of the checkbox goes back through an action.
 * The cards share one observer that belongs to the scrolling element.
 */
import Vexel, { memo, useIntersectionPool, usePersistentRef, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { SettingsScreens } from '../../../shared/enums';
import { renderText } from '../../common/helpers/renderText';
import type { ScreenProps } from '../../common/screens/screenTable';
import StickerSetCard from '../../common/symbols/sets/StickerSetCard';
import Checkbox from '../../ui/choices/Checkbox';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive'>;
type StateProps = { shouldSuggestCustomEmoji: boolean; setIds?: readonly string[] };

const CustomEmojiSettings = ({ isActive, shouldSuggestCustomEmoji, setIds }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const rootRef = usePersistentRef<HTMLDivElement>();
  // Observing is disabled while the screen is inactive. The root is the element that scrolls, so
  // visibility is measured against it.
  const { observe } = useIntersectionPool({ rootRef, isDisabled: !isActive });

  // Nothing appears until the ids are loaded. An empty list counts as loaded and still shows the
  // checkbox and the hint.
  return (
    <div ref={rootRef} className="custom-scroll">
      {setIds && (
        <section>
          <Checkbox
            label={translate('SuggestAnimatedEmoji')}
            checked={shouldSuggestCustomEmoji}
            onCheck={(isOn) => getActions().setSettingOption({ shouldSuggestCustomEmoji: isOn })}
          />
          {setIds.map((id) => (
            <StickerSetCard key={id} setId={id} observe={observe} />
          ))}
          <p className="hint">{renderText(translate('EmojiBotInfo'), ['links'])}</p>
        </section>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    ({ settings, customEmojis }): StateProps => ({
      shouldSuggestCustomEmoji: settings.byKey.shouldSuggestCustomEmoji,
      setIds: customEmojis.added.setIds,
    }),
  )(CustomEmojiSettings),
);
