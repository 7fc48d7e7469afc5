/*
 * Connects the search input to the text search of the open chat. The query comes from the global
 * state and each change goes to searchInOpenChat, so the component keeps no text of its own. The
 * field asks for the focus while the content is active.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectCurrentTextSearch } from '../../../global/selectors';
import { CHAT_SEARCH_INPUT_ID, searchInOpenChat } from '../../common/search/searchInOpenChat';
import SearchInput from '../../ui/fields/SearchInput';
import type { RightContentProps } from '../contents';

/**
 * Undefined when the state holds no text search.
 */
type StateProps = { query?: string };

const ChatSearchField = ({ isActive, query }: RightContentProps & StateProps) => (
  <SearchInput
    inputId={CHAT_SEARCH_INPUT_ID}
    parentContainerClassName="RightSearch"
    value={query}
    placeholder={useTranslateFunction()('Search')}
    autoFocusSearch={isActive}
    onChange={searchInOpenChat}
  />
);

export default memo(
  withGlobal<RightContentProps>(
    (global): StateProps => ({ query: selectCurrentTextSearch(global)?.query }),
    // While the column closes, it keeps its content.
    (global) => Boolean(selectCurrentTextSearch(global)),
  )(ChatSearchField),
);
