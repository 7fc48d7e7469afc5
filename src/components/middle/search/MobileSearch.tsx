/*
 * Renders a search field above a footer with a counter and two buttons that step through the found
 * messages. The query and the results live in the global state: typing goes through
 * `searchInOpenChat`, and the matches come back as `foundIds`. An effect then jumps to the first
 * match, and the buttons move on from there. Only the position among the matches is local state.
 * While closed, the markup is still rendered, but inert.
 */
import Vexel, {
  attachEscHandler,
  memo,
  queueMeasureTask,
  useDeferredEffect,
  useHistoryLayer,
  usePersistentRef,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectCurrentMessageList, selectCurrentTextSearch, selectTabRecord } from '../../../global/selectors';
import DaySearchButton from '../../common/search/DaySearchButton';
import { searchInOpenChat } from '../../common/search/searchInOpenChat';
import Button from '../../ui/Button';
import SearchInput from '../../ui/fields/SearchInput';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import { useRoomAboveKeyboard, useSingleInput } from './phoneKeyboard';
import './MobileSearch.scss';

type OwnProps = { isOpen: boolean };

type StateProps = {
  chatId?: string;
  threadId?: number;
  query?: string;
  totalCount?: number;
  foundIds?: number[];
  isHistoryCalendarOpen: boolean;
};

/** Leads from one found message of the open chat to the next on phones, which have no room for a list of results. */
const MobileSearch = ({
  isOpen,
  chatId,
  threadId,
  query,
  totalCount,
  foundIds,
  isHistoryCalendarOpen,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLInputElement>();
  const [index, setIndex] = useState(-1);
  // Without matches this is -1, like the initial `index`, so both buttons are disabled. With three
  // matches it's 2, and the upper button stops working at index 2.
  const lastIndex = foundIds ? foundIds.length - 1 : -1;

  useHistoryLayer({ isActive: isOpen, onBack: closeSearch });
  useDeferredEffect(() => (isOpen ? attachEscHandler(closeSearch) : undefined), [isOpen]);

  // Runs when the calendar opens and also when it closes, so the field doesn't hold the focus
  // after either change.
  useDeferredEffect(() => inputRef.current?.blur(), [isHistoryCalendarOpen]);
  useDeferredEffect(() => {
    if (!isOpen) inputRef.current?.blur();
    // With a query, the search was opened from a word in a message. The keyboard would cover the results.
    else if (!query) queueMeasureTask(() => inputRef.current?.focus());
  }, [isOpen]);
  useSingleInput(inputRef, isOpen);
  useRoomAboveKeyboard(inputRef);

  // Needs a chat and a valid position in `foundIds`. The effect below checks the length first, and
  // the disabled states of the buttons keep their steps within 0 and `lastIndex`.
  function focusResult(newIndex: number) {
    setIndex(newIndex);
    getActions().focusMessage({ chatId: chatId!, threadId, messageId: foundIds![newIndex] });
  }

  useDeferredEffect(() => {
    if (foundIds?.length) focusResult(0);
    else setIndex(-1);
  }, [chatId, threadId, foundIds]);

  function renderCounter() {
    if (!query) return <DaySearchButton />;
    // Missing results leave the counter empty, while an empty array means that the search found
    // nothing.
    if (!foundIds) return undefined;
    // New matches are rendered once before the effect sets the index, so -1 is raised to 0 and
    // shows as 1. Index 2 of 40 matches reads "3 of 40".
    return foundIds.length ? translate('%d of %d', [Math.max(index, 0) + 1, totalCount]) : translate('No results');
  }

  return (
    <div id="MobileSearch" className={isOpen ? 'active' : undefined} inert={!isOpen}>
      <div className="header">
        <IconButton icon="arrow-left" ariaLabel={translate('AccDescrGoBack')} onClick={closeSearch} />
        <SearchInput ref={inputRef} value={query} onChange={searchInOpenChat} />
      </div>
      <div className="footer">
        <div className="counter" aria-live="polite">
          {renderCounter()}
        </div>
        <Button
          round
          size="smaller"
          color="translucent"
          ariaLabel={translate('AccDescrPrevious')}
          disabled={index >= lastIndex}
          onClick={() => focusResult(index + 1)}
        >
          <Icon name="up" />
        </Button>
        <Button
          round
          size="smaller"
          color="translucent"
          ariaLabel={translate('Next')}
          disabled={index <= 0}
          onClick={() => focusResult(index - 1)}
        >
          <Icon name="down" />
        </Button>
      </div>
    </div>
  );
};

/**
 * Only dispatches the action. The component learns that it's closed through `isOpen`, which its
 * parent passes in.
 */
function closeSearch() {
  getActions().closeLocalTextSearch();
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { chatId, threadId } = selectCurrentMessageList(global) ?? {};
    const { query, results } = selectCurrentTextSearch(global) ?? {};
    return {
      chatId,
      threadId,
      query,
      totalCount: results?.totalCount,
      foundIds: results?.foundIds,
      isHistoryCalendarOpen: Boolean(selectTabRecord(global).historyCalendarSelectedAt),
    };
  })(MobileSearch),
);
