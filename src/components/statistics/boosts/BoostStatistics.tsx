/*
 * Shows how far a channel is from its next boost level, who has boosted it, and a link for
 * boosting. Everything comes from the boostStatistics record of the current tab; the component
 * requests nothing when it is mounted. A loading sign stands in until the record has a
 * boostStatus, while the list of boosters may still be empty or incomplete. More boosters are
 * requested only by the button under the list.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { boostLevelProgress } from '../../../global/helpers';
import { selectTabRecord } from '../../../global/selectors';
import type { StatisticsTabState } from '../../../global/types';
import { formatHumanDate } from '../../../shared/formats/dateFormats';
import { showChat } from '../../common/helpers/showInChat';
import InviteLinkField from '../../common/InviteLinkField';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import ProgressWithBadge from '../../ui/ProgressWithBadge';
import Loading from '../../ui/placeholders/Loading';
import StatsOverviewTable from '../overview/StatsOverviewTable';
import '../Statistics.scss';
import './BoostStatistics.scss';

type StateProps = Pick<StatisticsTabState, 'boostStatistics'>;

/** The progress of a channel to its next level, with the people who have boosted it. */
const BoostStatistics = ({ boostStatistics }: StateProps) => {
  const translate = useTranslateFunction();
  // The record can be absent, or present without some of its fields. The defaults let the code
  // below count and map the boosters without further checks.
  const { boostStatus, boosterIds = [], boosters = {}, count = 0 } = boostStatistics ?? {};
  if (!boostStatus) return <Loading />;

  const { currentLevel, hasNextLevel, boosts, levelProgress, remainingBoosts } = boostLevelProgress(boostStatus);
  // The keys must equal the cell names in FIGURES.boost, which is why currentLevel is passed as
  // level. A figure that is undefined appears as 0 in the table.
  const figures = {
    level: currentLevel,
    boosts,
    premiumSubscribers: boostStatus.premiumSubscribers,
    remainingBoosts,
  };

  // Shows the chat of the booster and closes these statistics.
  function openBooster(id: string) {
    showChat(id);
    getActions().closeBoostStatistics();
  }

  // At the highest level there is no label on the right, as hasNextLevel is false. The values in
  // boosters are times in seconds, so they are multiplied by 1000 for the date format. The button
  // for more depends on nextOffset, not on the count: with a count of 30 and 20 ids loaded, its
  // label gets the number 10. It is disabled while a page is loading, so a second click can't
  // request the same page again.
  return (
    <div className="BoostStatistics Statistics custom-scroll" dir={translate.isRtl ? 'rtl' : undefined}>
      <ProgressWithBadge
        leftText={translate('BoostsLevel', currentLevel)}
        rightText={hasNextLevel ? translate('BoostsLevel', currentLevel + 1) : undefined}
        floatingBadgeText={String(boosts)}
        floatingBadgeIcon="boost"
        progress={levelProgress}
      />
      <StatsOverviewTable type="boost" statistics={figures} />
      <section>
        <h3>{translate('Boosters')}</h3>
        {!boosterIds.length && <p className="hint">{translate('NoBoostersHint')}</p>}
        {boosterIds.map((id) => (
          <ListItem key={id} className="chat-item-clickable" onClick={() => openBooster(id)}>
            <PrivateChatInfo
              userId={id}
              forceShowSelf
              status={translate('BoostExpireOn', formatHumanDate(translate, boosters[id] * 1000, true, true, true))}
            />
          </ListItem>
        ))}
        {boostStatistics?.nextOffset && (
          <Button
            isText
            size="smaller"
            isLoading={boostStatistics.isLoadingBoosters}
            disabled={boostStatistics.isLoadingBoosters}
            onClick={() => getActions().loadMoreBoosters()}
          >
            <Icon name="down" />
            {translate('ShowVotes', count - boosterIds.length, 'i')}
          </Button>
        )}
      </section>
      <section className="boost-link">
        <InviteLinkField link={boostStatus.boostUrl} title="LinkForBoosting" withShare />
      </section>
    </div>
  );
};

/**
 * The component has no props of its own, so whoever renders it can't choose the channel; the tab
 * record does.
 */
export default memo(
  withGlobal(
    (global): StateProps => ({ boostStatistics: selectTabRecord(global).boostStatistics }),
    // While the column closes, it keeps its content.
    (global) => Boolean(selectTabRecord(global).boostStatistics),
  )(BoostStatistics),
);
