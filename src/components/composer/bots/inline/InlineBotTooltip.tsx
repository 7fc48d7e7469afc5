/*
 * Shows what an inline bot has answered, either as rows or as a gallery, with optional buttons
 * that lead to the bot's chat or its web app. In rows, the keyboard hook moves the selection,
 * which also drives scrolling and the spoken suggestions. In a gallery, that hook leaves the arrow
 * keys alone and the props of `useArrowGrid` are put on the list instead. Both layouts share one
 * scrolling element, which is also the root for observing visibility. A choice by key is checked
 * against the current text first, while a click goes straight to `onSelectResult`.
 */
import Vexel, {
  memo,
  useIntersectionPool,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../../framework';
import { getActions } from '../../../../global';
import type { InlineBotData } from '../../../../global/types';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppInlineBotResult } from '../../../../shared/types';
import { useArrowGrid } from '../../../common/symbols/picker/useArrowGrid';
import { freezeWhenClosed } from '../../../ui/helpers/freezeWhenClosed';
import LazyScrollList from '../../../ui/lists/LazyScrollList';
import ListItem from '../../../ui/lists/ListItem';
import ComposerTooltip from '../../tooltips/ComposerTooltip';
import { useKeyboardNavigation } from '../../tooltips/useKeyboardNavigation';
import { useSelectionInView } from '../../tooltips/useSelectionInView';
import { useSpokenSuggestions } from '../../tooltips/useSpokenSuggestions';
import InlineResult, { type InlineResultProps } from './InlineResult';
import './InlineBotTooltip.scss';

type OwnProps = {
  isOpen: boolean;
  bot?: InlineBotData;
  isSavedMessages: boolean;
  canSendGifs: boolean;
  loadMore: () => void;
  /** Returns false if the user has changed the text in the meantime. */
  isStillMeant: () => boolean;
  /** Returns false if the text is no longer a query for an inline bot. */
  isAsking: () => boolean;
  onSelectResult: InlineResultProps['onSelect'];
  onClose: () => void;
};

const SENSITIVE_AREA = 160;
const OBSERVE_THROTTLE_MS = 200;
/**
 * A constant rather than a new array, so that `items` keeps its identity between renders while
 * there are no results.
 */
const NO_RESULTS: AppInlineBotResult[] = [];

/** The results of an inline bot for the typed query. */
const InlineBotTooltip = ({
  isOpen,
  bot,
  isSavedMessages,
  canSendGifs,
  loadMore,
  isStillMeant,
  isAsking,
  onSelectResult,
  onClose,
}: OwnProps) => {
  const translate = useTranslateFunction();
  // Without a bot, the fallbacks give an empty list in the row layout, with neither button.
  const { id: botId, results = NO_RESULTS, switchPm, switchWebview, isGallery = false, canLoadMore } = bot ?? {};
  const listRef = usePersistentRef<HTMLDivElement>();
  // Results report their visibility relative to the list, not to the window. Observing stops while
  // the tooltip is closed.
  const { observe } = useIntersectionPool({
    rootRef: listRef,
    throttleMs: OBSERVE_THROTTLE_MS,
    isDisabled: !isOpen,
  });
  const grid = useArrowGrid(listRef);

  // `isAsking` is the weaker condition: the text must still be a query for an inline bot, though
  // not necessarily the one that these results answer.
  const selectedIndex = useKeyboardNavigation({
    isActive: isOpen,
    items: results,
    noArrowNavigation: isGallery,
    isMeant: isAsking,
    // The results may belong to an older query. If the text has changed since, the choice is
    // ignored, so that no result is sent for words the user has already replaced.
    onSelect(result) {
      if (isStillMeant()) onSelectResult(result);
    },
    onClose,
  });
  useSelectionInView(listRef, '.inline-result', selectedIndex);
  useSpokenSuggestions({
    isOpen,
    count: results.length,
    hint: translate(isGallery ? 'The Tab key leads to them.' : 'Enter sends the selected one.'),
    listRef,
    selectedIndex,
  });

  // The assertions hold because the button is only rendered when `switchPm` is set, and `botId`
  // comes from the same bot. The chat is opened before the bot is started in it.
  const openBot = useStableCallback(() => {
    getActions().openChat({ id: botId });
    getActions().startBot({ botId: botId!, param: switchPm!.startParam });
  });

  // `switchWebview` is set whenever this button exists. Its label goes along with the request as
  // `buttonText`.
  const openWebApp = useStableCallback(() => {
    const { url, text: buttonText } = switchWebview!;
    getActions().requestSimpleWebView({ botId: botId!, url, buttonText, isFromSwitchWebView: true });
  });

  return (
    <ComposerTooltip
      className="InlineBotTooltip"
      isOpen={isOpen}
      ariaLabel={translate('Results')}
      hasOptions={!isGallery}
    >
      <LazyScrollList
        ref={listRef}
        className={joinClassNames('inline-results custom-scroll', isGallery && 'gallery')}
        items={results}
        itemSelector=".chat-item-clickable"
        sensitiveArea={SENSITIVE_AREA}
        noFastList
        onLoadMore={canLoadMore ? loadMore : undefined}
        {...(isGallery && grid)}
      >
        {switchPm && (
          <ListItem
            key="switch"
            className="switch-pm scroll-item"
            focus={isGallery ? undefined : false}
            onClick={openBot}
          >
            {switchPm.text}
          </ListItem>
        )}
        {switchWebview && (
          <ListItem
            key="webApp"
            className="switch-pm scroll-item"
            focus={isGallery ? undefined : false}
            onClick={openWebApp}
          >
            {switchWebview.text}
          </ListItem>
        )}
        {results.map((result, index) => (
          <InlineResult
            key={result.id}
            result={result}
            isGallery={isGallery}
            isSavedMessages={isSavedMessages}
            canSendGifs={canSendGifs}
            focus={selectedIndex === index}
            observe={observe}
            onSelect={onSelectResult}
          />
        ))}
      </LazyScrollList>
    </ComposerTooltip>
  );
};

export default memo(freezeWhenClosed(InlineBotTooltip));
