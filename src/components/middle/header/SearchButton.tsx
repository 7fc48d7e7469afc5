import Vexel, { RUNS_AS_APP, useKeyboardShortcuts, useTranslateFunction } from '../../../framework';
import IconButton from '../../ui/IconButton';
import { openChatSearch } from '../search/openChatSearch';

/** Looks for words in the open chat. In a browser the shortcut is the browser's own. */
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
