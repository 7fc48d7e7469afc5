/*
 * Renders the bubble of an ad: avatar, label, title, text and two buttons. It picks what to show
 * from the optional fields of the ad, while followAd decides where a click on the main button
 * leads. The parent passes in textRef and watches that element to find out when the ad has been
 * seen.
 */
import Vexel, { type Ref, useTranslateFunction } from '../../../../framework';
import { getActions, getGlobal } from '../../../../global';
import { getSenderTitle, isPeerChat } from '../../../../global/helpers';
import { selectChat } from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import { MESSAGE_CONTENT_CLASS_NAME } from '../../../../shared/constants';
import type { AppPeer, AppSponsoredMessage } from '../../../../shared/types';
import Avatar from '../../../common/avatar/Avatar';
import { getPeerColorClass } from '../../../common/avatar/peerColorClass';
import { renderTextWithEntities } from '../../../common/formattedText/renderTextWithEntities';
import { renderText } from '../../../common/helpers/renderText';
import Button from '../../../ui/Button';
import Icon from '../../../ui/Icon';
import IconButton from '../../../ui/IconButton';
import MessageAppendix from '../../message/MessageAppendix';
import { followAd, getAdButtonKey } from './adTarget';

type OwnProps = {
  /** The channel that shows the ad. */
  chatId: string;
  ad: AppSponsoredMessage;
  peer?: AppPeer;
  /** The ad counts as viewed when this element has been fully visible. */
  textRef: Ref<HTMLDivElement | undefined>;
};

const AdBubble = ({ chatId, ad, peer, textRef }: OwnProps) => {
  const translate = useTranslateFunction();
  const { isRecommended, webPage, botApp, text, buttonText, chatInviteTitle } = ad;
  // Narrowed to chats, so a promoted person gets no avatar inside the bubble, though their name
  // can still serve as the title.
  const channel = peer && isPeerChat(peer) ? peer : undefined;
  // The first value that isn't null or undefined wins. An ad with a web page that lacks a siteName
  // falls through to the title of the app, then to that of the invite, then to the name of the
  // peer. An empty string stops the search and leaves the ad without a title.
  const title = webPage?.siteName ?? botApp?.title ?? chatInviteTitle ?? (peer && getSenderTitle(translate, peer));

  // For an app only its own photo counts: without one there is no avatar, even if a channel is
  // known. A web page gets the translated label even if the ad brings a buttonText. The close
  // button leaves the ad in place and opens the premium dialog.
  return (
    <div className="message-content-wrapper">
      <div
        className={joinClassNames(
          MESSAGE_CONTENT_CLASS_NAME,
          'text has-shadow has-solid-background has-appendix',
          getPeerColorClass(peer ?? selectChat(getGlobal(), chatId), false, true),
        )}
      >
        {(botApp ? botApp.photo : channel) && (
          <Avatar
            className={joinClassNames('channel-avatar', translate.isRtl && 'is-rtl')}
            peer={botApp ? undefined : channel}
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
          // The button waits for the click, since a press may also be the start of a drag over the chat.
          noFastClick
          onClick={() => followAd(chatId, ad)}
        >
          {webPage && <Icon name="arrow-right" />}
          {webPage || !buttonText ? translate(getAdButtonKey(ad)) : renderText(buttonText)}
        </Button>
        <MessageAppendix isOwn={false} />
        <IconButton
          icon="close"
          className="SponsoredMessage__close"
          size="tiny"
          ariaLabel={translate('Close')}
          noFastClick
          onClick={() => getActions().openPremiumModal()}
        />
      </div>
    </div>
  );
};

export default AdBubble;
