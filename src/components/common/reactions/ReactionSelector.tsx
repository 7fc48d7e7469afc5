/*
 * Shows a toolbar with the first reactions that can be chosen for a message, and a button for the
 * rest. The global state supplies the reactions, the restrictions of the chat and those already on
 * the message; getOfferedReactions filters and sorts them, and takeFirstReactions cuts the result
 * to the length of the row. Each item reports a click through onToggleReaction, and the button
 * passes on the position of the toolbar. Items may only play their animations once a short delay
 * after mounting has passed.
 */
import Vexel, {
  memo,
  useDelayedCall,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { selectCanPlayAnimatedEmojis, selectChatFullInfo, selectChatMessage } from '../../../global/selectors';
import type {
  AppAvailableReaction,
  AppChatReactions,
  AppMessage,
  AppReaction,
  AppReactionCount,
} from '../../../shared/types';
import IconButton from '../../ui/IconButton';
import { useArrowGrid } from '../symbols/picker/useArrowGrid';
import { getOfferedReactions, isChosenAmong, takeFirstReactions } from './offeredReactions';
import ReactionSelectorItem from './ReactionSelectorItem';
import './ReactionSelector.scss';

type OwnProps = {
  /** If it's missing, all reactions are offered. */
  message?: AppMessage;
  onToggleReaction: (reaction: AppReaction) => void;
  /** Opens the full picker at the given position of the window. */
  onShowMore: (position: { x: number; y: number }) => void;
};

type StateProps = {
  availableReactions?: AppAvailableReaction[];
  topReactions: AppReaction[];
  enabledReactions?: AppChatReactions;
  /**
   * The reactions already on the message. They mark the chosen items, and they stay on offer when
   * the maximum number of different reactions has been reached.
   */
  current?: AppReactionCount[];
  maxUniqueReactions?: number;
  canPlay: boolean;
};

/** After this time, the menu around the selector has stopped moving. */
const READY_DELAY_MS = 200;

/** A row with the most popular reactions. */
const ReactionSelector = ({ canPlay, onToggleReaction, onShowMore, ...options }: OwnProps & StateProps) => {
  const { availableReactions, topReactions, enabledReactions, current, maxUniqueReactions } = options;
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const [isReady, setIsReady] = useState(false);
  useDelayedCall(() => setIsReady(true), READY_DELAY_MS);

  // The options are listed one by one, because the rest object is a new one in each render and
  // would defeat the memoization.
  const offered = useMemo(
    () => getOfferedReactions({ availableReactions, topReactions, enabledReactions, current, maxUniqueReactions }),
    [availableReactions, topReactions, enabledReactions, current, maxUniqueReactions],
  );
  // Seven offered reactions are all shown. Of eight, only six are, and the button takes the
  // seventh place.
  const shown = takeFirstReactions(offered);

  const grid = useArrowGrid(ref);
  // This handler comes after the spread grid props in the markup, so it replaces the handler of
  // the grid and has to call it for the remaining keys.
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    // These keys move the focus to the items of the menu.
    if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') grid.onKeyDown(event);
  });
  const showMore = useStableCallback(() => {
    const { left, top } = ref.current!.getBoundingClientRect();
    onShowMore({ x: left, y: top });
  });

  // With nothing to offer there is no toolbar at all. The check comes after the hooks, which have
  // to run in the same order in each render.
  if (!shown.length) return undefined;
  return (
    <div
      ref={ref}
      className="ReactionSelector"
      role="toolbar"
      aria-label={translate('Reactions')}
      dir={translate.isRtl ? 'rtl' : 'ltr'}
      {...grid}
      onKeyDown={handleKeyDown}
    >
      {shown.map((reaction, index) => (
        <ReactionSelectorItem
          key={reaction.emoticon ?? reaction.documentId}
          reaction={reaction}
          index={index}
          availableReactions={availableReactions}
          isChosen={isChosenAmong(current, reaction)}
          canPlay={canPlay && isReady}
          onToggle={onToggleReaction}
        />
      ))}
      {shown.length < offered.length && (
        <IconButton
          icon="down"
          className="show-more"
          size="tiny"
          ariaLabel={translate('Story.CaptionShowMore')}
          tabIndex={-1}
          onClick={showMore}
        />
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { message }): StateProps => {
    // The message is looked up again by its ids, so the marks follow the current state and not the
    // object in the props. Without a message, neither restrictions nor existing reactions are
    // passed on.
    const { availableReactions, topReactions, appConfig } = global;
    return {
      availableReactions,
      topReactions,
      enabledReactions: message && selectChatFullInfo(global, message.chatId)?.enabledReactions,
      current: message && selectChatMessage(global, message.chatId, message.id)?.reactions?.results,
      maxUniqueReactions: appConfig?.maxUniqueReactions,
      canPlay: selectCanPlayAnimatedEmojis(global),
    };
  })(ReactionSelector),
);
