import { lateComponent } from '../../../app/lateComponent';
import Vexel, { memo, useGetterState } from '../../../framework';
import type { BotSuggestionsProps } from '../bots/BotSuggestions';
import type { SuggestionsProps } from '../suggestions/Suggestions';
import './ComposerTooltip.scss';

const Suggestions = lateComponent('suggestions', 'Suggestions');
const BotSuggestions = lateComponent('bots', 'BotSuggestions');

type OwnProps = SuggestionsProps & {
  /** The data for suggestions of bots. It's missing where the text can't be used for bots, such as in captions. */
  bots?: Omit<BotSuggestionsProps, keyof SuggestionsProps>;
};

/** Shows suggestions above a message input. Their code is loaded when the user types the first letter. */
const ComposerTooltips = ({ bots, ...props }: OwnProps) => {
  const { isEnabled, getHtml } = props;
  const firstSign = useGetterState(() => getHtml()[0], [getHtml]);
  const isForBots = firstSign === '/' || firstSign === '@';

  return (
    <div className="composer-tooltips">
      <Suggestions {...props} isOpen={isEnabled && Boolean(firstSign)} />
      {bots && <BotSuggestions {...props} {...bots} isOpen={isEnabled && isForBots} />}
    </div>
  );
};

export default memo(ComposerTooltips);
