import './focusMessage';
import './listState';
import './replySteps';
