import './commands';
import './inlineResults';
