/*
 * Renders up to two removable chips, one for the date and one for the chat that the global search
 * state holds. A click clears that one value in the state and then restarts the search, so the
 * other limit stays. The chips themselves keep no state.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectGlobalSearch } from '../../../global/selectors';
import { formatDateToString } from '../../../shared/formats/dateFormats';
import PickerSelectedItem from '../../common/picker/PickerSelectedItem';
import { restartLeftSearch } from '../search/searchField';

/** `date` is in seconds. */
type StateProps = { date?: number; chatId?: string };

/** Shows the day and the chat to which the search is limited. A click removes the limit. */
const SearchChips = ({ date, chatId }: StateProps) => {
  const translate = useTranslateFunction();

  return (
    <>
      {date !== undefined && (
        <PickerSelectedItem
          icon="calendar"
          title={formatDateToString(date * 1000, translate.code)}
          isMinimized={Boolean(chatId)}
          canClose
          onClick={forgetDate}
        />
      )}
      {chatId && <PickerSelectedItem peerId={chatId} canClose onClick={forgetChat} />}
    </>
  );
};

function forgetDate() {
  getActions().setGlobalSearchDate({});
  restartLeftSearch();
}

function forgetChat() {
  getActions().setGlobalSearchChatId({});
  restartLeftSearch();
}

export default memo(
  withGlobal((global): StateProps => {
    const { date, chatId, isClosing } = selectGlobalSearch(global)!;
    // While the search is closing, both limits count as absent, so the chips go away even if the
    // state still holds them.
    return isClosing ? {} : { date, chatId };
  })(SearchChips),
);
