import './attachBotList';
import './commands';
import './inlineResults';
