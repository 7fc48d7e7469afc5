/*
 * Lists similar channels from the store, and for users without premium blurs the last one and puts
 * an offer below the list. Nothing is requested here: the profile page fetches the
 * recommendations, and the list gets no callback for loading more. A single id, derived from the
 * premium state, controls the blurred row, its inactive state and the offer, so these appear and
 * vanish together.
 */
import Vexel, { memo, type ObserveFn, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsCurrentUserPremium, selectPremiumLimit, selectSimilarChannels } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import { renderText } from '../../common/helpers/renderText';
import { showChat } from '../../common/helpers/showInChat';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import ProfileList from './ProfileList';

type OwnProps = { chatId: string; observe: ObserveFn };
type StateProps = { channelIds?: string[]; isPremium: boolean; premiumLimit: number };

/** Channels that the subscribers of this one also read. */
const SimilarChannels = ({ observe, channelIds, isPremium, premiumLimit }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // For the ids -1, -2 and -3 this is -3 without premium. It is undefined with premium, and also
  // while the list is empty or not loaded, so no offer appears without a row to blur.
  const blurredId = isPremium ? undefined : channelIds?.at(-1);

  return (
    <>
      <ProfileList
        className="similarChannels-list"
        ids={channelIds}
        areRows
        lineHeight={CHAT_HEIGHT_PX}
        emptyText=""
        observe={observe}
        renderItem={(id) => (
          <ListItem
            key={id}
            className={joinClassNames('chat-item-clickable', id === blurredId && 'blurred')}
            inactive={id === blurredId}
            onClick={() => showChat(id)}
          >
            <GroupChatInfo chatId={id} avatarSize="large" />
          </ListItem>
        )}
      />
      {blurredId && (
        <div className="more-similar">
          <Button withPremiumGradient isShiny size="smaller" onClick={() => getActions().openPremiumModal()}>
            <Icon name="unlock" />
            {translate('UnlockSimilar')}
          </Button>
          <p>{renderText(translate('MoreSimilarText', premiumLimit), ['simple_markdown'])}</p>
        </div>
      )}
    </>
  );
};

/**
 * The limit is only inserted into the text of the offer. It doesn't shorten the list of channels.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      channelIds: selectSimilarChannels(global, chatId),
      isPremium: selectIsCurrentUserPremium(global),
      premiumLimit: selectPremiumLimit(global, 'recommendedChannels'),
    }),
  )(SimilarChannels),
);
