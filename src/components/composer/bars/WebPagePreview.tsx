/*
 * Watches the text of the input, requests a preview for a link in it once typing pauses, and shows
 * the result that arrives in the tab's state. A ref keeps the link that was last requested, so
 * typing around an unchanged link causes no new request. Removing the preview only sets a flag for
 * the chat and thread, which is lifted when the text no longer contains a link.
 */
import Vexel, {
  memo,
  type Signal,
  useDebouncedRunner,
  useDeferredEffect,
  useGetterState,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectNoWebPage, selectTabRecord } from '../../../global/selectors';
import { ApiMessageEntityTypes, LINK_REGEX_SOURCE } from '../../../shared/constants';
import type { AppFormattedText, AppMessage, AppWebPage } from '../../../shared/types';
import { formattedTextFromHtml } from '../../../text/formattedTextFromHtml';
import WebPage from '../../common/embedded/WebPage';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import './ComposerBar.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  getHtml: Signal<string>;
  isDisabled: boolean;
};

type StateProps = {
  webPage?: AppWebPage;
  noWebPage: boolean;
};

const QUIET_MS = 300;
/**
 * Without the g flag, match returns the first link and the shared regex keeps no position between
 * calls.
 */
const LINK_REGEX = new RegExp(LINK_REGEX_SOURCE, 'i');

/** Shows above the input a preview of the link in the text. */
const WebPagePreview = ({ chatId, threadId, getHtml, isDisabled, webPage, noWebPage }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const linkRef = usePersistentRef<string>();
  // Hides the preview as soon as the input is emptied, while updateLink still waits for the pause.
  const hasText = useGetterState(() => Boolean(getHtml()), [getHtml]);

  const updateLink = useStableCallback(() => {
    const text = formattedTextFromHtml(getHtml());
    const link = findLink(text);
    // When the link is removed, the preview is allowed again, since the next link may need one.
    if (!link && noWebPage) getActions().toggleMessageWebPage({ chatId, threadId });

    // A disabled preview is treated like a text without a link, so the loaded page is cleared.
    // When it's enabled again, the effect below runs updateLink and the same link is requested
    // anew.
    const shownLink = isDisabled ? undefined : link;
    if (shownLink === linkRef.current) return;
    linkRef.current = shownLink;
    if (shownLink) getActions().loadWebPagePreview({ text });
    else getActions().clearWebPagePreview();
  });

  const runWhenQuiet = useDebouncedRunner(QUIET_MS, true);
  useDeferredEffect(() => runWhenQuiet(updateLink), [getHtml, isDisabled]);
  // The preview is kept in the state of the tab and would outlive this component, so it's cleared
  // on unmount if a link was requested.
  useDeferredEffect(
    () => () => {
      if (linkRef.current) getActions().clearWebPagePreview();
    },
    [],
  );

  const removePreview = useStableCallback(() =>
    getActions().toggleMessageWebPage({ chatId, threadId, noWebPage: true }),
  );

  // The flag must be checked here because removePreview leaves the loaded page in the state.
  if (!webPage || !hasText || noWebPage || isDisabled) return undefined;

  return (
    <div className="ComposerBar">
      <span className="bar-icon">
        <Icon name="link" />
      </span>
      <WebPage message={makePreviewMessage(chatId, webPage)} inPreview />
      <IconButton
        icon="close"
        size="default"
        className="bar-cancel"
        ariaLabel={translate('Clear Webpage Preview')}
        onClick={removePreview}
      />
    </div>
  );
};

/**
 * A link behind a label wins over an address typed out in the text, even if the typed one comes
 * first. The result is undefined if there is neither.
 */
function findLink({ text, entities }: AppFormattedText) {
  const entity = entities?.find(({ type }) => type === ApiMessageEntityTypes.TextUrl);
  return entity && 'url' in entity ? entity.url : text.match(LINK_REGEX)?.[0];
}

/**
 * WebPage expects a message, but nothing has been sent yet, so the ID and the date are just zero.
 * The page is copied so that its photo can be left out without changing the global state.
 */
function makePreviewMessage(chatId: string, webPage: AppWebPage): AppMessage {
  return { id: 0, chatId, date: 0, isOutgoing: true, content: { webPage: { ...webPage, photo: undefined } } };
}

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, threadId }): StateProps => ({
      webPage: selectTabRecord(global).webPagePreview,
      noWebPage: Boolean(selectNoWebPage(global, chatId, threadId)),
    }),
  )(WebPagePreview),
);
