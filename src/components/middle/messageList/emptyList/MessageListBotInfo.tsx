/*
 * Shows the description of a bot with its photo or GIF as a card, either above the messages or in
 * place of them. The info comes from the full info of the user, and the media urls are looked up
 * by hash. Until a url is there, a skeleton fills the space, which already has the right
 * proportions if the size of the media is known.
 */
import Vexel, { useMediaHashUrl, usePixelRatio, useTranslateFunction } from '../../../../framework';
import { withGlobal } from '../../../../global';
import { getDocumentMediaHash, getPhotoPreviewHash } from '../../../../global/helpers';
import { selectBot, selectUserFullInfo } from '../../../../global/selectors';
import type { AppBotInfo, AppDimensions, AppPhoto } from '../../../../shared/types';
import { renderText } from '../../../common/helpers/renderText';
import OptimizedVideo from '../../../ui/OptimizedVideo';
import Skeleton from '../../../ui/placeholders/Skeleton';
import './MessageListBotInfo.scss';

type OwnProps = {
  chatId: string;
  /** Above the messages, the info is only shown if it isn't empty. */
  isInMessageList?: boolean;
};

type StateProps = { botInfo?: AppBotInfo; isLoadingBotInfo?: boolean };

/**
 * In order of preference: `getPhotoSize` takes the first of these types that the photo has.
 */
const SIZE_TYPES = ['z', 'y', 'x', 'm', 's'];

/** The description of a bot, with its picture. */
const MessageListBotInfo = ({ isInMessageList, botInfo, isLoadingBotInfo }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const pixelRatio = usePixelRatio();
  const { description, photo, gif } = botInfo ?? {};
  const photoUrl = useMediaHashUrl(photo && getPhotoPreviewHash(photo));
  const gifUrl = useMediaHashUrl(gif && getDocumentMediaHash(gif));

  const isEmpty = !description && !photo && !gif;
  // The hooks have to stay above this return, so that they run in the same order in every render.
  if (isEmpty) {
    if (isInMessageList) return undefined;
    return (
      <div className="empty">
        <span className="note">{translate(isLoadingBotInfo ? 'Loading' : 'NoMessages')}</span>
      </div>
    );
  }

  // The size of the photo takes precedence. A GIF counts only if both of its dimensions are known
  // and not 0; otherwise no inline size is set.
  const size = (photo && getPhotoSize(photo)) ?? (gif?.width && gif.height ? (gif as AppDimensions) : undefined);

  function renderMedia() {
    if (photoUrl) return <img src={photoUrl} alt={translate('Bot info')} draggable={false} />;
    if (gifUrl) return <OptimizedVideo src={gifUrl} canPlay muted loop playsInline disablePictureInPicture />;
    return <Skeleton />;
  }

  // The width is converted from device pixels: 800 at a pixel ratio of 2 becomes 400px. The aspect
  // ratio needs no conversion.
  const card = (
    <div className="MessageListBotInfo" style={size && `width: ${size.width / pixelRatio}px`}>
      {(photo || gif) && (
        <div className="media" style={size && `aspect-ratio: ${size.width} / ${size.height}`}>
          {renderMedia()}
        </div>
      )}
      {description && (
        <div className="text" dir="auto">
          <h3 className="title" dir="auto">
            {translate('BotInfoTitle')}
          </h3>
          {renderText(description, ['br', 'emoji', 'links'])}
        </div>
      )}
    </div>
  );
  return isInMessageList ? card : <div className="empty">{card}</div>;
};

function getPhotoSize({ sizes, thumbnail }: AppPhoto): AppDimensions | undefined {
  // Searches by preference and not in the order of the photo's sizes: with `m` and `x`, the result
  // is `x`. If no type matches, the thumbnail is used.
  const type = SIZE_TYPES.find((current) => sizes.some((size) => size.type === current));
  return sizes.find((size) => size.type === type) ?? thumbnail;
}

export default withGlobal<OwnProps>((global, { chatId }): StateProps => {
  const fullInfo = selectUserFullInfo(global, chatId);
  // Once the full info is there, loading is over, even if it contains no bot info. The note then
  // changes from "Loading" to "NoMessages".
  return { botInfo: fullInfo?.botInfo, isLoadingBotInfo: !fullInfo && Boolean(selectBot(global, chatId)) };
})(MessageListBotInfo);
