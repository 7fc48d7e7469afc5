import { useBundleModule } from '../../../app/hooks/useBundleModule';
import Vexel, { memo, useGetterState } from '../../../framework';
import type { BotSuggestionsProps } from '../bots/BotSuggestions';
import type { SuggestionsProps } from '../suggestions/Suggestions';
import './ComposerTooltip.scss';

type OwnProps = SuggestionsProps & {
  /** Without it the text is no way to bots, such as in a caption. */
  bots?: Omit<BotSuggestionsProps, keyof SuggestionsProps>;
};

/** What is offered above a message input while people write. It loads with their first letter. */
const ComposerTooltips = ({ bots, ...props }: OwnProps) => {
  const { isEnabled, getHtml } = props;
  const firstSign = useGetterState(() => getHtml()[0], [getHtml]);
  const isForBots = firstSign === '/' || firstSign === '@';
  const Suggestions = useBundleModule('suggestions', 'Suggestions', !isEnabled || !firstSign);
  const BotSuggestions = useBundleModule('bots', 'BotSuggestions', !isEnabled || !bots || !isForBots);

  return (
    <div className="composer-tooltips">
      {Suggestions && <Suggestions {...props} />}
      {BotSuggestions && bots && <BotSuggestions {...props} {...bots} />}
    </div>
  );
};

export default memo(ComposerTooltips);
