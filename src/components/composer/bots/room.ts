import '../../../actions/bots/buttons';
import '../../../actions/bots/inlineQueries';
import '../../../actions/bots/startBot';
