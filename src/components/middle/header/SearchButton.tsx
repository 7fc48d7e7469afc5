import Vexel, { RUNS_AS_APP, useKeyboardShortcuts, useTranslateFunction } from '../../../framework';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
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

  return (
    <Button
      round
      size="smaller"
      color="translucent"
      ariaLabel={translate('Conversation.SearchPlaceholder')}
      onClick={openChatSearch}
    >
      <Icon name="search" />
    </Button>
  );
};

export default SearchButton;
