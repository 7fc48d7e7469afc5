import { Bundles } from '../../../../app/bundles';
import { useBundleModule } from '../../../../app/hooks/useBundleModule';
import Vexel, {
  HAS_COARSE_POINTER,
  type Ref,
  useBooleanState,
  useContextMenuTrigger,
  useDeferredEffect,
  useIntersectionPool,
  useLayoutFlags,
  usePersistentRef,
  useTranslateFunction,
} from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { getChatTitle, getUserFullName, isPeerChat } from '../../../../global/helpers';
import {
  selectChat,
  selectIsCurrentUserPremium,
  selectPeer,
  selectSponsoredMessage,
} from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import { MESSAGE_CONTENT_CLASS_NAME } from '../../../../shared/constants';
import type { AppChat, AppPeer, AppSponsoredMessage } from '../../../../shared/types';
import Avatar from '../../../common/avatar/Avatar';
import { getPeerColorClass } from '../../../common/avatar/peerColorClass';
import { renderTextWithEntities } from '../../../common/formattedText/renderTextWithEntities';
import { renderText } from '../../../common/helpers/renderText';
import Button from '../../../ui/Button';
import Icon from '../../../ui/Icon';
import MessageAppendix from '../../message/MessageAppendix';
import { followAd, getAdButtonKey } from './adTarget';
import './SponsoredMessage.scss';

type OwnProps = {
  chatId: string;
  containerRef: Ref<HTMLDivElement | undefined>;
  /** The transition that brought the list in has ended. */
  isReady: boolean;
  /** The newest messages are shown. */
  isVisible: boolean;
};

type StateProps = {
  /** The servers have ads for this user. */
  isAsked: boolean;
  channel?: AppChat;
  message?: AppSponsoredMessage;
  /** Whom the message advertises. */
  peer?: AppPeer;
};

const FULLY_VISIBLE = 1;
const VIEW_DELAY_MS = 200;

/** An ad below the newest post of a channel, for those who don't pay. */
const SponsoredMessage = ({
  chatId,
  containerRef,
  isReady,
  isVisible,
  isAsked,
  channel,
  message,
  peer,
}: OwnProps & StateProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const textRef = usePersistentRef<HTMLDivElement>();
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const menu = useContextMenuTrigger(ref, !message, true);
  const { contextMenuPosition } = menu;
  const [isAboutAdsOpen, openAboutAds, closeAboutAds] = useBooleanState();
  const ContextMenu = useBundleModule(Bundles.Extra, 'SponsoredMessageContextMenuContainer', !contextMenuPosition);
  const AboutAdsModal = useBundleModule(Bundles.Extra, 'AboutAdsModal', !isAboutAdsOpen);

  const shouldLoad = isReady && isAsked;
  useDeferredEffect(() => {
    if (shouldLoad) getActions().loadSponsoredMessages({ chatId });
  }, [shouldLoad, chatId]);

  const { observe } = useIntersectionPool({
    rootRef: containerRef,
    debounceMs: VIEW_DELAY_MS,
    threshold: FULLY_VISIBLE,
  });
  const isShown = isVisible && isAsked && Boolean(message);
  const shownId = isShown ? message!.randomId : undefined;
  useDeferredEffect(() => {
    if (!shownId || !textRef.current) return undefined;
    const end = observe(textRef.current, ({ isIntersecting }) => {
      if (!isIntersecting) return;
      getActions().viewSponsoredMessage({ chatId });
      end();
    });
    return end;
  }, [chatId, shownId]);

  if (!isShown) return undefined;

  const { isAvatarShown, isRecommended, webPage, botApp, text, buttonText } = message!;
  const shownPeer = peer && !isPeerChat(peer) ? undefined : (peer as AppChat | undefined);
  const title = getTitle();
  const buttonKey = getAdButtonKey(message!);

  function getTitle() {
    if (webPage) return webPage.siteName;
    if (botApp) return botApp.title;
    if (peer && !isPeerChat(peer)) return getUserFullName(peer);
    return message!.chatInviteTitle ?? (shownPeer && getChatTitle(translate, shownPeer));
  }

  return (
    <div className="sponsored-place">
      <div
        ref={ref}
        className={joinClassNames(
          'SponsoredMessage Message open first-in-group last-in-group',
          isAvatarShown && peer && 'with-avatar',
        )}
        onMouseDown={HAS_COARSE_POINTER ? undefined : menu.handleBeforeContextMenu}
        onContextMenu={HAS_COARSE_POINTER ? undefined : menu.handleContextMenu}
      >
        {isAvatarShown && peer && (
          <Avatar
            className="Message__avatar"
            size={isMobile ? 'small-mobile' : 'small'}
            peer={peer}
            onClick={() => getActions().openChat({ id: peer.id })}
          />
        )}
        <div className="message-content-wrapper">
          <div
            className={joinClassNames(
              MESSAGE_CONTENT_CLASS_NAME,
              'text has-shadow has-solid-background has-appendix',
              getPeerColorClass(peer ?? channel, false, true),
            )}
          >
            {(botApp ? botApp.photo : shownPeer) && (
              <Avatar
                className={joinClassNames('channel-avatar', translate.isRtl && 'is-rtl')}
                size="large"
                peer={botApp ? undefined : shownPeer}
                photo={botApp?.photo}
              />
            )}
            <div className="label">{translate(isRecommended ? 'Message.RecommendedLabel' : 'SponsoredMessage')}</div>
            <div ref={textRef}>
              {title && (
                <div className="message-title" dir="auto">
                  {renderText(title)}
                </div>
              )}
              <div className="text-content" dir="auto">
                {renderTextWithEntities(text)}
              </div>
            </div>
            <Button
              className="SponsoredMessage__button"
              isText
              size="tiny"
              disabled={Boolean(botApp)}
              noFastClick
              onClick={() => followAd(chatId, message!)}
            >
              {webPage && <Icon name="arrow-right" />}
              {webPage || !buttonText ? translate(buttonKey) : renderText(buttonText)}
            </Button>
            <MessageAppendix isOwn={false} />
          </div>
        </div>
      </div>
      {ContextMenu && contextMenuPosition && (
        <ContextMenu
          message={message!}
          anchor={contextMenuPosition}
          onAboutAds={openAboutAds}
          onClose={menu.handleContextMenuClose}
          onCloseAnimationEnd={menu.handleContextMenuHide}
        />
      )}
      {AboutAdsModal && <AboutAdsModal isOpen={isAboutAdsOpen} onClose={closeAboutAds} />}
    </div>
  );
};

export default withGlobal<OwnProps>((global, { chatId }): StateProps => {
  const message = selectSponsoredMessage(global, chatId);
  return {
    isAsked: Boolean(global.isSynced) && !selectIsCurrentUserPremium(global),
    channel: selectChat(global, chatId),
    message,
    peer: message?.chatId ? selectPeer(global, message.chatId) : undefined,
  };
})(SponsoredMessage);
