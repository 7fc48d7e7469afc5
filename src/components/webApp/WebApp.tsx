/*
 * Runs a bot's page in a dialog and keeps up the exchange of messages with it. What the page sends
 * arrives through the frame hook in handleEvent, which answers at once, calls a global action,
 * passes the request to the hooks for questions and invoices, or changes the look. The look then
 * decides the colours, the header and the main button, whose presses go back to the page as
 * events. Meanwhile a timer prolongs the page, if it was opened with a query. The page is closed
 * through the closeWebApp action, and the parent then has to change isOpen.
 */
import { callApi } from '../../app/callApi';
import { followPageLink } from '../../app/links/processDeepLink';
import Vexel, {
  useBooleanState,
  useDeferredEffect,
  useDelayedCall,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions } from '../../global';
import type { OpenWebApp, PageDevice, ThemeKey } from '../../global/types';
import { joinClassNames } from '../../shared/classNames';
import { EMPTY_LIST } from '../../shared/collections';
import type { AppUser } from '../../shared/types';
import { ensureProtocol } from '../../text/links/urls';
import { startSteadyTimer } from '../../workers/steadyTimer/startSteadyTimer';
import OutsidePage from '../common/outsidePage/OutsidePage';
import type { PageEvent } from '../common/outsidePage/pageEvents';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';
import Modal from '../ui/dialogs/Modal';
import Spinner from '../ui/placeholders/Spinner';
import { changeLook, INITIAL_LOOK } from './bridge/pageLook';
import { readChatTypes, readFields, readText } from './bridge/pageWords';
import { type InvoiceState, useAppInvoice } from './bridge/useAppInvoice';
import { usePageQuestions } from './bridge/usePageQuestions';
import { useWebAppFrame } from './bridge/useWebAppFrame';
import MainButton, { useMainButtonMotion } from './MainButton';
import DeviceQuestion from './questions/DeviceQuestion';
import PageQuestions from './questions/PageQuestions';
import WebAppHeader from './WebAppHeader';
import './WebApp.scss';

/**
 * The payment state comes from the parent, but the slug is left out because it is taken from
 * webApp.
 */
type OwnProps = Omit<InvoiceState, 'slug'> & {
  isOpen: boolean;
  webApp: OpenWebApp;
  /** The address, which was already checked. */
  url: string;
  bot: AppUser;
  /** Whether the bot is in the attachment menu. */
  isInstalled?: boolean;
  /** Whether the chat with the bot is open, or no chat at all. */
  isBotChatOpen?: boolean;
  allowedDevices?: readonly PageDevice[];
  theme: ThemeKey;
};

/**
 * The page keeps its own origin and may open windows, but there is no allow-top-navigation, so it
 * cannot lead the whole tab to another address.
 */
const SANDBOX =
  'allow-scripts allow-same-origin allow-popups allow-forms allow-modals allow-storage-access-by-user-activation';
/** The server ends a page after a minute without a request. */
const PROLONG_INTERVAL_MS = 45_000;
/**
 * Longer than the 250 ms after which the frame changes its height for the main button, so the
 * viewport is sent after that change and not before.
 */
const MAIN_BUTTON_VIEWPORT_DELAY_MS = 400;

/** A bot's page, from its opening until it closes. */
const WebApp = ({
  isOpen,
  webApp,
  url,
  bot,
  isInstalled,
  isBotChatOpen,
  allowedDevices = EMPTY_LIST,
  theme,
  isPaymentModalOpen,
  paymentStatus,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const { botId, buttonText, queryId, peerId, replyInfo, slug } = webApp;

  // False from the opening, a reload or a change of devices until the frame has loaded; the
  // spinner is shown during that time.
  const [isLoaded, markLoaded, markLoading] = useBooleanState();
  const [isClosingAsked, askBeforeClosing, stayOpen] = useBooleanState();
  // The device for which the user is being asked, or undefined when there is no such question.
  const [askedDevice, askForDevice] = useState<PageDevice>();
  const [look, setLook] = useState(INITIAL_LOOK);
  const { hasBackButton, needsConfirmation, backgroundColor, mainButton } = look;

  // The functions handed over here are declared further down, which works because function
  // declarations are hoisted. A page can only send data back if it was opened with a button text,
  // since the data is sent under that text.
  const frame = useWebAppFrame({
    isOpen,
    url,
    theme,
    onData: buttonText ? sendData : undefined,
    onEvent: useStableCallback(handleEvent),
    onLoad: markLoaded,
  });
  const { sendEvent, sendViewport } = frame;
  const questions = usePageQuestions(bot, sendEvent);
  // The invoice hook is told whether a question is on the screen, because only one request of the
  // page is shown at a time.
  const openInvoice = useAppInvoice({ slug, isPaymentModalOpen, paymentStatus }, questions.isAsking, sendEvent);

  // Guarantees the two values that prolong reads with an exclamation mark, so the timer must
  // depend on this.
  const canSend = isOpen && Boolean(queryId && peerId);
  // The stable callback lets the timer run on through new renders and still use the latest
  // replyInfo.
  const prolong = useStableCallback(() => {
    getActions().prolongWebView({ botId, queryId: queryId!, peerId: peerId!, replyInfo });
  });
  // The function returned by startSteadyTimer is the cleanup, so the timer stops when the page
  // closes or the component goes.
  useDeferredEffect(() => (canSend ? startSteadyTimer(prolong, PROLONG_INTERVAL_MS) : undefined), [canSend]);
  const isMainButtonVisible = Boolean(mainButton?.isVisible);
  useDelayedCall(sendViewport, isOpen ? MAIN_BUTTON_VIEWPORT_DELAY_MS : undefined, [isMainButtonVisible]);
  const { isButtonShown, isFrameShort } = useMainButtonMotion(isMainButtonVisible);

  /** Closes the page, or asks for confirmation first. Returns true if the page stays open. */
  const close = useStableCallback(() => {
    // Without a need for confirmation, the page closes right away and the result is falsy.
    if (needsConfirmation) askBeforeClosing();
    else getActions().closeWebApp();
    return needsConfirmation;
  });
  // If the page has asked for a back button, it decides itself what going back means, and the
  // dialog stays open. Otherwise this closes like the cross does, which is why the header can use
  // it for both of its icons.
  const goBack = useStableCallback(() => {
    if (!hasBackButton) return close();
    sendEvent('back_button_pressed');
    return true;
  });

  function handleEvent(event: PageEvent) {
    const actions = getActions();
    // The data comes from the page and may have any form, so texts are read with readText before
    // they are used.
    const fields = readFields(event.eventData);
    switch (event.eventType) {
      case 'web_app_close':
        // The page closes itself without the question for confirmation, which only applies to the
        // user.
        actions.closeWebApp();
        break;
      case 'web_app_read_text_from_clipboard':
        // The page gets an answer even though the clipboard is not read. The req_id is returned as
        // it came, so that the page can match the answer to its request.
        sendEvent('clipboard_text_received', { req_id: fields.req_id, data: null });
        actions.showNotification({ message: translate('Clipboard access is not supported in this client yet') });
        break;
      case 'web_app_open_scan_qr_popup':
        actions.showNotification({ message: translate('Scanning QR code is not supported in this client yet') });
        break;
      case 'web_app_open_invoice': {
        const newSlug = readText(fields.slug);
        if (newSlug) openInvoice(newSlug);
        break;
      }
      case 'web_app_open_link': {
        const address = readText(fields.url);
        // With noreferrer the new window also gets no reference back to this one.
        if (address) window.open(ensureProtocol(address), '_blank', 'noreferrer');
        break;
      }
      case 'web_app_open_vx_link': {
        const path = readText(fields.path_full);
        // During a payment the link is ignored and the page stays open, as following it would
        // close the page.
        if (!path || isPaymentModalOpen) return;
        followPageLink(path);
        actions.closeWebApp();
        break;
      }
      case 'web_app_open_popup':
        questions.openPopup(fields);
        break;
      case 'web_app_request_phone':
        questions.requestPhone();
        break;
      case 'web_app_request_write_access':
        void questions.requestWriteAccess();
        break;
      case 'web_app_switch_inline_query': {
        const query = readText(fields.query);
        // Only a missing text ends this. An empty query is valid here, unlike an empty slug or
        // address above.
        if (query === undefined) return;
        const filter = readChatTypes(fields.chat_types);
        // Without chat types the list is empty and isSamePeer is true, so the query is meant for
        // the same chat; one type in the list already makes it false.
        actions.switchBotInline({ botId, query, filter, isSamePeer: !filter.length, isFromOutside: true });
        actions.closeWebApp();
        break;
      }
      case 'web_app_invoke_custom_method':
        void invokeCustomMethod(fields.req_id, readText(fields.method), fields.params);
        break;
      default:
        // The remaining events, such as web_app_setup_main_button, go to changeLook. It gets the
        // current look from the updater, so that several messages before the next render build on
        // each other.
        setLook((current) => changeLook(current, event));
    }
  }

  // One set of data ends the page: it closes first, and then the data is sent with the values of
  // this render.
  function sendData(data: string) {
    getActions().closeWebApp();
    getActions().sendWebViewData({ bot, buttonText, data });
  }

  async function invokeCustomMethod(requestId: unknown, customMethod: string | undefined, params: unknown) {
    if (!customMethod) return;
    // Missing or null parameters become '{}', so the method gets valid JSON in that case too.
    const parameters = JSON.stringify(params ?? {});
    const answer = await callApi('invokeWebViewCustomMethod', { bot, customMethod, parameters });
    // The fields of the answer stand beside the req_id, for example { req_id: 'x', result: 3 }. If
    // the call gives undefined, spreading it adds nothing and the page still hears its req_id.
    sendEvent('custom_method_invoked', { req_id: requestId, ...answer });
  }

  // Serves both ways: blocking comes here straight from the menu, allowing only after
  // DeviceQuestion. The new list of devices changes the key of the frame and so loads the page
  // again, hence markLoading.
  function toggleDevice(device: PageDevice) {
    askForDevice(undefined);
    markLoading();
    getActions().togglePageDevice({ botId, device });
  }

  function reload() {
    // The spinner returns until the frame reports its next load.
    markLoading();
    frame.reloadFrame();
  }

  // The questions stand beside the dialog and not in it, and each depends on isOpen, so none
  // outlives the page on the screen. The joined devices are both the key of the frame and its
  // permissions: camera and microphone give 'camera; microphone' for allow.
  return (
    <>
      <Modal
        className={joinClassNames('WebApp', isFrameShort && 'with-main-button')}
        isOpen={isOpen}
        ariaLabel={bot.firstName}
        header={
          <WebAppHeader
            bot={bot}
            look={look}
            isDark={theme === 'dark'}
            isInstalled={isInstalled}
            canOpenBot={!isBotChatOpen}
            allowedDevices={allowedDevices}
            onBack={goBack}
            onReload={reload}
            onDevice={(device) => (allowedDevices.includes(device) ? toggleDevice(device) : askForDevice(device))}
            onSettings={() => sendEvent('settings_button_pressed')}
          />
        }
        style={backgroundColor && `background-color: ${backgroundColor}`}
        onClose={close}
        onBack={goBack}
      >
        {!isLoaded && <Spinner color="gray" />}
        <OutsidePage
          // Browsers only apply new permissions to a new frame.
          key={allowedDevices.join()}
          frameRef={frame.frameRef}
          className={joinClassNames('web-app-frame', !isLoaded && 'loading')}
          url={url}
          title={translate('%@ Web App', bot.firstName)}
          sandbox={SANDBOX}
          allow={allowedDevices.join('; ')}
          allowFullscreen
          onEvent={frame.handleEvent}
          onLoad={frame.handleLoad}
          onRemove={() => getActions().closeWebApp()}
        />
        <MainButton button={mainButton} isShown={isButtonShown} onClick={() => sendEvent('main_button_pressed')} />
      </Modal>
      <DeviceQuestion
        device={isOpen ? askedDevice : undefined}
        onAllow={toggleDevice}
        onClose={() => askForDevice(undefined)}
      />
      <PageQuestions isOpen={isOpen} botName={bot.firstName} {...questions} />
      <ConfirmPrompt
        isOpen={isOpen && isClosingAsked}
        title={translate('lng_bot_close_warning_title')}
        text={translate('lng_bot_close_warning')}
        confirmLabel={translate('lng_bot_close_warning_sure')}
        confirmIsDestructive
        confirmHandler={() => getActions().closeWebApp()}
        onClose={stayOpen}
      />
    </>
  );
};

export default WebApp;
