/*
 * Shows a round button with the number of pending join requests, which opens the management screen
 * for them.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { ManagementScreens } from '../../../shared/enums';
import Button from '../../ui/Button';
import CounterBadge from '../../ui/counters/CounterBadge';
import Icon from '../../ui/Icon';
import './JoinRequestsButton.scss';

type OwnProps = { isChannel: boolean; count: number };

/** Opens the list of people who ask to join. */
const JoinRequestsButton = ({ isChannel, count }: OwnProps) => {
  // The label includes the count for screen readers. A count of 0 would still be drawn as a badge,
  // so the parent leaves the button out in that case.
  const translate = useTranslateFunction();
  return (
    <Button
      round
      size="smaller"
      color="translucent"
      className="JoinRequestsButton"
      ariaLabel={`${translate(isChannel ? 'SubscribeRequests' : 'MemberRequests')}: ${count}`}
      onClick={() => getActions().requestNextManagementScreen({ screen: ManagementScreens.JoinRequests })}
    >
      <Icon name="user" />
      <CounterBadge text={String(count)} />
    </Button>
  );
};

export default memo(JoinRequestsButton);
