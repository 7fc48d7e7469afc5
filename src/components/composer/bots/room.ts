import '../../../actions/bots/buttons';
import '../../../actions/bots/inlineQueries';
import '../../../actions/bots/startBot';

export { default as BotSuggestions } from './BotSuggestions';
