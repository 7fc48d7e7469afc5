/** Stands for the replies to the user's comments in channels; it is not a group with threads of its own. */
export const REPLIES_CHAT_ID = '-100777';

/** Tells a bot's page which kind of client shows it. */
export const WEB_VIEW_PLATFORM = 'web';

/** The bot that finds GIFs, unless the server names another. */
export const GIF_BOT_USERNAME = 'gif';
