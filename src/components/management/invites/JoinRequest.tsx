/*
 * Renders one request to join a chat as a row with the person's avatar, name, bio and time,
 * followed by an accept and a dismiss button. The parent passes the ids and the request data,
 * while `withGlobal` adds the user record. Both buttons run `answer`, which disables them and
 * dispatches the decision in one go. Clicking the row itself opens a chat with the person and
 * leaves the request unanswered.
 */
import Vexel, { memo, useBooleanState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import { formatHumanDate, formatTime, isToday } from '../../../shared/formats/dateFormats';
import { toLocalTime } from '../../../shared/serverTime';
import type { AppUser } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import ListItem from '../../ui/lists/ListItem';
import './JoinRequest.scss';

type OwnProps = {
  chatId: string;
  userId: string;
  /** The bio of the person. */
  about?: string;
  /** The time of the request, as server time in seconds. */
  date: number;
  isChannel: boolean;
};
type StateProps = { user?: AppUser };

const JoinRequest = ({ chatId, userId, about, date, isChannel, user }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The request carries server time, so it is converted before it is compared with the local day.
  // A request from today shows its time, an older one its date.
  const askedAt = toLocalTime(date);
  const [isAnswered, noteAnswer, takeAnswerBack] = useBooleanState();

  // The buttons are disabled before the action is dispatched, so a second click can't send a
  // contrary answer while the first is under way. `takeAnswerBack` goes along as `onRefused` and
  // enables them again, so the admin can retry.
  function answer(isApproved: boolean) {
    noteAnswer();
    getActions().hideChatJoinRequest({ chatId, userId, isApproved, onRefused: takeAnswerBack });
  }

  return (
    <div className="JoinRequest">
      <ListItem
        leftElement={<Avatar peer={user} size="medium" />}
        multiline
        ripple
        rightElement={
          <span className="date" dir="auto">
            {isToday(askedAt) ? formatTime(translate, askedAt) : formatHumanDate(translate, askedAt, true)}
          </span>
        }
        onClick={() => getActions().openChat({ id: userId })}
      >
        <span className="title">{renderText(getUserFullName(user) ?? '')}</span>
        {about && <span className="subtitle">{renderText(about)}</span>}
      </ListItem>
      <div className="answers">
        <Button size="smaller" disabled={isAnswered} onClick={() => answer(true)}>
          {translate(isChannel ? 'ChannelAddToChannel' : 'ChannelAddToGroup')}
        </Button>
        <Button size="smaller" isText disabled={isAnswered} onClick={() => answer(false)}>
          {translate('DismissRequest')}
        </Button>
      </div>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { userId }): StateProps => ({ user: selectUser(global, userId) }))(JoinRequest),
);
