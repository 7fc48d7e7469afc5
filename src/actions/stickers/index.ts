import './customEmojis';
import './updates';
