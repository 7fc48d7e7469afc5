import { lateComponent } from '../../../app/lateComponent';
import Vexel, { memo, useGetterState } from '../../../framework';
import type { BotSuggestionsProps } from '../bots/BotSuggestions';
import type { SuggestionsProps } from '../suggestions/Suggestions';
import './ComposerTooltip.scss';

const Suggestions = lateComponent('suggestions', 'Suggestions');
const BotSuggestions = lateComponent('bots', 'BotSuggestions');

type OwnProps = SuggestionsProps & {
  /** Without it the text is no way to bots, such as in a caption. */
  bots?: Omit<BotSuggestionsProps, keyof SuggestionsProps>;
};

/** What is offered above a message input while people write. It loads with their first letter. */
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
