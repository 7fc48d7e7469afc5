import Vexel, { RUNS_AS_APP, useKeyboardShortcuts, useTranslateFunction } from '../../../framework';
import IconButton from '../../ui/IconButton';
import { openChatSearch } from '../search/openChatSearch';

/** Opens the search in the current chat. Browsers keep the shortcut for their own search. */
const SearchButton = () => {
  const translate = useTranslateFunction();
  useKeyboardShortcuts({
    'Mod+F': RUNS_AS_APP
      ? (event) => {
          event.preventDefault();
          openChatSearch();
        }
      : undefined,
  });

  return <IconButton icon="search" ariaLabel={translate('Conversation.SearchPlaceholder')} onClick={openChatSearch} />;
};

export default SearchButton;
