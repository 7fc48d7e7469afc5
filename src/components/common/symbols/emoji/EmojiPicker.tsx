/*
 * Loads the emoji data, turns it into categories and shows them in a SymbolPicker. The picker
 * calls back for two things: the cover of a category in the bar, and its section, where
 * EmojiCategory renders just the cells in sight. A chosen emoji goes from EmojiButton straight to
 * onEmojiSelect. While there is no data, the categories are undefined, which makes SymbolPicker
 * show its loading state.
 */
import Vexel, {
  memo,
  useDelayedCall,
  useLayoutFlags,
  useMemo,
  usePromiseResult,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../../framework';
import { withGlobal } from '../../../../global';
import { joinClassNames } from '../../../../shared/classNames';
import { RECENT_SYMBOL_SET_ID } from '../../../../shared/constants';
import type { IconName } from '../../../../shared/types';
import { type Emoji, loadEmojiData } from '../../../../text/emoji/emojiData';
import IconButton from '../../../ui/IconButton';
import { getGridLayout } from '../picker/gridLayouts';
import SymbolPicker, { type CoverState } from '../picker/SymbolPicker';
import { type PickerSight, useGridSight } from '../picker/useGridSight';
import EmojiButton from './EmojiButton';

type OwnProps = {
  className?: string;
  onEmojiSelect: (native: string, id: string) => void;
};

type StateProps = { recentEmojis: string[] };

type Category = { id: string; title: string; emojis: Emoji[] };

/** If the emoji data can't be loaded, the next attempt is made after this time. */
const RETRY_MS = 3000;

/**
 * Looked up by category id, so a new category in the emoji data needs an entry here to get an
 * icon.
 */
const ICONS: Record<string, IconName> = {
  recent: 'recent',
  people: 'smile',
  nature: 'animals',
  foods: 'eats',
  activity: 'sport',
  places: 'car',
  objects: 'lamp',
  symbols: 'language',
  flags: 'flag',
};

const EmojiPicker = ({ className, recentEmojis, onEmojiSelect }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The number itself has no meaning beyond being a dependency: changing it makes usePromiseResult
  // call loadEmojiData again.
  const [attempt, setAttempt] = useState(0);
  const { result: data, error } = usePromiseResult(loadEmojiData, [attempt]);
  // There is a delay only after an error. Each failure then leads to one more attempt, as the
  // raised number is also a dependency here: attempt 0 fails, 3000 ms later attempt 1 starts, and
  // so on until the data arrives.
  useDelayedCall(() => setAttempt(attempt + 1), error ? RETRY_MS : undefined, [attempt]);

  const categories = useMemo((): Category[] | undefined => {
    if (!data) return undefined;
    // Ids without an entry in the data are left out, so an outdated recent id can't produce an
    // empty cell.
    const toEmojis = (ids: readonly string[]) => ids.flatMap((id) => (data.emojis[id] as Emoji | undefined) ?? []);
    const recent = { id: RECENT_SYMBOL_SET_ID, title: translate('RecentStickers'), emojis: toEmojis(recentEmojis) };
    const others = data.categories.map(({ id, emojis }, index) => {
      // The text keys follow the position in the data and not the id: the first category uses
      // Emoji1, the second Emoji2. Reordering the categories would therefore mix up the titles.
      // The recent category is added later and doesn't shift the numbers.
      return { id, title: translate(`Emoji${index + 1}`), emojis: toEmojis(emojis) };
    });
    return recent.emojis.length ? [recent, ...others] : others;
  }, [data, recentEmojis, translate]);

  const renderCover = useStableCallback(({ id, title }: Category, { isActive, onSelect }: CoverState) => (
    <IconButton
      icon={ICONS[id]}
      size="default"
      key={id}
      className={joinClassNames('picker-cover', isActive && 'activated')}
      faded
      ariaLabel={title}
      tabIndex={-1}
      onClick={onSelect}
    />
  ));

  const renderSection = useStableCallback((category: Category, sight: PickerSight) => (
    <EmojiCategory category={category} sight={sight} onEmojiSelect={onEmojiSelect} />
  ));

  return (
    <SymbolPicker className={className} sections={categories} renderCover={renderCover} renderSection={renderSection} />
  );
};

type CategoryProps = Pick<OwnProps, 'onEmojiSelect'> & { category: Category; sight: PickerSight };

const EmojiCategory = memo(({ category: { title, emojis }, sight, onEmojiSelect }: CategoryProps) => {
  const { isMobile } = useLayoutFlags();
  // The hook needs the full number of emoji, not the rendered number, to work out which cells are
  // in sight. The slice below then covers firstIndex up to, but not including, endIndex.
  const { ref, firstIndex, endIndex, style } = useGridSight(sight, getGridLayout(true, isMobile), emojis.length);

  return (
    <>
      <h3 className="picker-section-title">{title}</h3>
      <div ref={ref} className="picker-grid" style={style} vexelFastList>
        {emojis.slice(firstIndex, endIndex).map((emoji) => (
          <EmojiButton key={emoji.id} emoji={emoji} onClick={onEmojiSelect} />
        ))}
      </div>
    </>
  );
});

export default memo(withGlobal<OwnProps>((global): StateProps => ({ recentEmojis: global.recentEmojis }))(EmojiPicker));
