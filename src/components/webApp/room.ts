import '../../actions/bots/attachMenu';
import '../../actions/bots/games';
import '../../actions/bots/trust';
import '../../actions/bots/urlAuth';
import '../../actions/bots/webApps';

export { default as GameModal } from './GameModal';
export { default as AttachBotInstallModal } from './questions/AttachBotInstallModal';
export { default as AttachBotRecipientPicker } from './questions/AttachBotRecipientPicker';
export { default as BotTrustModal } from './questions/BotTrustModal';
export { default as UrlAuthModal } from './questions/UrlAuthModal';
export { default as WebAppModal } from './WebAppModal';
