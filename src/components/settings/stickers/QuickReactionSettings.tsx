/*
 * Offers the available reactions as a group of radio buttons and stores the chosen one as the
 * default. The reactions and the current choice come from the global state, and the choice returns
 * there through an action. Until the reactions are loaded, a loading placeholder takes the place
 * of the group.
 */
import Vexel, { memo, REM, useMemo, useStableCallback } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { AppAvailableReaction } from '../../../shared/types';
import ReactionStaticEmoji from '../../common/reactions/ReactionStaticEmoji';
import DeliberateRadioGroup from '../../ui/choices/DeliberateRadioGroup';
import Loading from '../../ui/placeholders/Loading';
import './QuickReactionSettings.scss';

type StateProps = { availableReactions?: readonly AppAvailableReaction[]; selected?: string };

const REACTION_SIZE = 1.5 * REM;

/** Selects the reaction that a double click on a message sends. */
const QuickReactionSettings = ({ availableReactions, selected }: StateProps) => {
  // Inactive reactions can't be chosen, so they are left out. The full list still goes to each
  // icon. The result stays undefined while there is no list, which is what selects the placeholder
  // below.
  const options = useMemo(
    () =>
      availableReactions
        ?.filter(({ isInactive }) => !isInactive)
        .map(({ reaction, title }) => ({
          value: reaction.emoticon,
          label: (
            <span className="reaction-label">
              <ReactionStaticEmoji reaction={reaction} availableReactions={availableReactions} size={REACTION_SIZE} />
              {title}
            </span>
          ),
        })),
    [availableReactions],
  );
  // An option carries only the emoticon as its value, so the reaction object is built again around
  // it.
  const choose = useStableCallback((emoticon: string) => getActions().setDefaultReaction({ reaction: { emoticon } }));

  return (
    <div className="QuickReactionSettings custom-scroll">
      <section>
        {options ? (
          <DeliberateRadioGroup
            name="quick-reaction-settings"
            options={options}
            selected={selected}
            onChange={choose}
          />
        ) : (
          <Loading />
        )}
      </section>
    </div>
  );
};

/**
 * Without a loaded config or a default reaction, `selected` is undefined and no option is passed
 * as chosen.
 */
export default memo(
  withGlobal(
    ({ availableReactions, config }): StateProps => ({
      availableReactions,
      selected: config?.defaultReaction?.emoticon,
    }),
  )(QuickReactionSettings),
);
