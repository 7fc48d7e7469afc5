/*
 * Shows a searchable list of languages and starts a translation into the chosen one. The full list
 * is built when the dialog opens, `findLanguages` narrows it by the query, and a click on a row
 * goes to `choose`. The record in the tab state tells whether a single message or the whole chat
 * is meant.
 */
import Vexel, { memo, useDeferredEffect, useMemo, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import { renderText } from '../../common/helpers/renderText';
import { findLanguages, listLanguages } from '../../common/helpers/translationLanguages';
import NothingFound from '../../common/NothingFound';
import Modal from '../../ui/dialogs/Modal';
import SearchInput from '../../ui/fields/SearchInput';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import './ChatLanguageModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = { chatId?: string; messageId?: number; activeLanguage?: string };

/** Selects the language into which a chat or message is translated. */
const ChatLanguageModal = ({ isOpen, chatId, messageId, activeLanguage }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [query, setQuery] = useState('');
  // The list is empty while the dialog is closed. That is why the placeholder for an empty result
  // also checks `isOpen`; without it, the placeholder would appear as the dialog closes.
  const languages = useMemo(() => (isOpen ? listLanguages(translate.code) : []), [isOpen, translate]);

  // Clearing the query on closing lets the next opening start with the full list.
  useDeferredEffect(() => {
    if (!isOpen) setQuery('');
  }, [isOpen]);

  // Search and highlighting share the trimmed text, so " ger " finds and marks "ger".
  const highlight = query.trim();
  const found = findLanguages(languages, highlight);

  const close = () => getActions().closeChatLanguageModal();

  function choose(toLanguageCode: string) {
    // Without a chat there is nothing to translate, and the dialog stays open.
    if (!chatId) return;
    const { requestMessageTranslation, setSettingOption, requestChatTranslation } = getActions();
    // A message id limits the request to that message and leaves the settings alone. Without one,
    // the language is first stored as `translationLanguage` and then requested for the chat.
    if (messageId) {
      requestMessageTranslation({ chatId, id: messageId, toLanguageCode });
    } else {
      setSettingOption({ translationLanguage: toLanguageCode });
      requestChatTranslation({ chatId, toLanguageCode });
    }
    close();
  }

  return (
    <Modal
      className="ChatLanguageModal"
      isOpen={isOpen}
      isSlim
      hasCloseButton
      title={translate('Language')}
      onClose={close}
    >
      <SearchInput
        value={query}
        placeholder={translate('Search')}
        parentContainerClassName="languages"
        autoFocusSearch
        onChange={setQuery}
      />
      <div className="languages custom-scroll">
        {found.map(({ code, name, ownName }) => (
          <ListItem
            key={code}
            multiline
            disabled={code === activeLanguage}
            rightElement={code === activeLanguage && <Icon name="check" />}
            onClick={() => choose(code)}
          >
            <span className="title">{renderText(name, ['highlight'], { highlight })}</span>
            <span className="subtitle">{renderText(ownName, ['highlight'], { highlight })}</span>
          </ListItem>
        ))}
        {isOpen && !found.length && <NothingFound />}
      </div>
    </Modal>
  );
};

/**
 * Without a record in the tab state, the empty object leaves all three state props undefined.
 */
export default memo(
  withGlobal<OwnProps>((global): StateProps => selectTabRecord(global).chatLanguageModal ?? {})(ChatLanguageModal),
);
