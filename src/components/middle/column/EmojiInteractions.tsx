/*
 * Renders an animation for each active emoji interaction in the tab record. The interaction's id
 * is the key, so when one effect ends and leaves the list, the others keep their elements and
 * timers.
 */
import Vexel, { memo } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { EmojiInteraction } from '../../../global/types';
import EmojiInteractionAnimation from './EmojiInteractionAnimation';

type StateProps = { interactions?: EmojiInteraction[] };

/** The effects of large emoji that somebody has tapped, over the whole chat. */
const EmojiInteractions = ({ interactions }: StateProps) => (
  <div vexelFastList>
    {interactions?.map((interaction) => (
      <EmojiInteractionAnimation key={interaction.id} interaction={interaction} />
    ))}
  </div>
);

export default memo(
  withGlobal((global): StateProps => ({ interactions: selectTabRecord(global).activeEmojiInteractions }))(
    EmojiInteractions,
  ),
);
