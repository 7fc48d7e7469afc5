/*
 * Shows the button and menu that control the translation of a chat. The first item switches
 * between the translation and the original, depending on whether a language has been requested for
 * the chat. The others pick another language, exclude the detected language for good or hide the
 * feature for this chat. The last two also go back to the original, because changing a setting
 * alone would leave the current request in place.
 */
import Vexel, { memo, useTranslateFunction } from '../../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../../global';
import {
  selectChat,
  selectRequestedChatTranslationLanguage,
  selectSettings,
  selectTranslationLanguage,
} from '../../../../global/selectors';
import DropdownMenu, { DropdownTrigger, type DropdownTriggerProps } from '../../../ui/menus/DropdownMenu';
import MenuItem from '../../../ui/menus/MenuItem';
import MenuSeparator from '../../../ui/menus/MenuSeparator';
import { translateWithLanguage } from './languageNames';

type OwnProps = { chatId: string };

type StateProps = {
  isTranslating: boolean;
  /**
   * The target language offered by the first item, not necessarily the one that the chat is being
   * translated to.
   */
  translationLanguage: string;
  /** The language of most messages in the chat. */
  detectedLanguage?: string;
};

/** The menu for the translation of a whole chat. */
const TranslationMenu = ({ chatId, isTranslating, translationLanguage, detectedLanguage }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { requestChatTranslation, openChatLanguageModal, setSettingOption, showNotification, togglePeerTranslations } =
    getActions();

  // A request without a target language stands for the original text.
  const showOriginal = () => requestChatTranslation({ chatId });

  // Reads the settings at the time of the click, so that a language added elsewhere in the
  // meantime isn't lost when the list is replaced by a longer copy.
  function neverTranslate(language: string) {
    const { doNotTranslate } = selectSettings(getGlobal());
    setSettingOption({ doNotTranslate: [...doNotTranslate, language] });
    showOriginal();
    showNotification({ message: translateWithLanguage(translate, 'AddedToDoNotTranslate', language) });
  }

  // Not final: the header's menu can offer an item that calls the same toggle with isEnabled set
  // to true.
  function hide() {
    togglePeerTranslations({ chatId, isEnabled: false });
    showOriginal();
  }

  const renderTrigger = (props: DropdownTriggerProps) => (
    <DropdownTrigger {...props} icon="language" ariaLabel={translate('TranslateMessage')} />
  );

  return (
    <DropdownMenu
      trigger={renderTrigger}
      ariaLabel={translate('TranslateMessage')}
      positionX={translate.isRtl ? 'left' : 'right'}
    >
      {isTranslating ? (
        <MenuItem icon="language" onClick={showOriginal}>
          {translate('ShowOriginalButton')}
        </MenuItem>
      ) : (
        <MenuItem
          icon="language"
          onClick={() => requestChatTranslation({ chatId, toLanguageCode: translationLanguage })}
        >
          {translateWithLanguage(translate, 'TranslateToButton', translationLanguage)}
        </MenuItem>
      )}
      <MenuItem icon="web" onClick={() => openChatLanguageModal({ chatId })}>
        {translate('Chat.Translate.Menu.To')}
      </MenuItem>
      <MenuSeparator />
      {detectedLanguage && (
        <MenuItem icon="hand-stop" onClick={() => neverTranslate(detectedLanguage)}>
          {translateWithLanguage(translate, 'DoNotTranslateLanguage', detectedLanguage)}
        </MenuItem>
      )}
      <MenuItem icon="close" onClick={hide}>
        {translate('Hide')}
      </MenuItem>
    </DropdownMenu>
  );
};

/**
 * A chat without a detected language gets no item for excluding it.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      isTranslating: Boolean(selectRequestedChatTranslationLanguage(global, chatId)),
      translationLanguage: selectTranslationLanguage(global),
      detectedLanguage: selectChat(global, chatId)?.detectedLanguage,
    }),
  )(TranslationMenu),
);
