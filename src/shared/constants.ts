// Values that every thread may read: nothing here touches the window. Sizes that
// depend on the window's height stand in src/global/sliceSizes.ts.

// The kind of build, and what it turns off
export const IS_MOCKED_CLIENT: boolean = false;
export const IS_TEST: boolean = false;
export const IS_BETA: boolean = false;
export const IS_DESKTOP_BUILD: boolean = true;
export const IS_DEBUG: boolean = process.env.NODE_ENV !== 'production';
export const IS_DEBUG_MORE: boolean = process.env.NODE_ENV === 'verbose';
export const IS_TEST_PAYMENT_PROVIDER: boolean = false;
export const IS_GLOBAL_CACHE_DISABLED: boolean = false;
export const IS_MEDIA_CACHE_DISABLED: boolean = false;

export const APP_EDITION = 'A';
export const PAGE_TITLE = 'Parlevox';
export const INACTIVE_MARKER = '[Inactive]';
export const UNSUPPORTED_MESSAGE_TEXT = 'The message is not supported on this version of Parlevox.';

// Storage and channels
export const LEGACY_SESSION_ID_KEY = 'Kordex:sessionId';
export const GLOBAL_STATE_CACHE_KEY = 'pv-global-state';
export const MEDIA_CACHE_NAME = 'pv-media';
export const MEDIA_CACHE_NAME_AVATARS = 'pv-media-avatars';
/** Larger pictures and other files aren't stored. */
export const MEDIA_CACHE_MAX_BYTES = 524_288;
export const MEDIA_PROGRESSIVE_CACHE_NAME = 'pv-media-progressive';
export const KEPT_FILES_CACHE_NAME = 'pv-kept-files';
export const CUSTOM_BG_CACHE_NAME = 'pv-custom-bg';
export const LANG_CACHE_NAME = 'pv-lang-packs-v29';
export const GLOBAL_CHANNEL_NAME = 'pv-global';
export const RECORDS_CHANNEL_NAME = 'pv-records';
/** Followed by the token of the tab that receives the messages. */
export const TAB_CHANNEL_PREFIX = 'pv-tab-';

// Addresses
export const WEB_APP_HOST = 'web.parlevox.example';
export const WEB_APP_URL = `https://${WEB_APP_HOST}/a`;
// Only part of the names of cached files. No request goes to this address.
export const CACHE_KEY_BASE_URL = 'https://cache.parlevox.example';
// The service worker answers requests to these addresses. A media hash follows the prefix.
export const PROGRESSIVE_URL_PREFIX = './progressive/';
export const DOWNLOAD_URL_PREFIX = './download/';
export const FAQ_URL = 'https://parlevox.example/faq';
export const PRIVACY_POLICY_URL = 'https://parlevox.example/privacy';
export const PUBLIC_LINK_PREFIX = 'https://vx.example/';
/** Pages on which players of games receive their prizes. They have to open in a window of their own. */
export const GAME_PRIZE_URL_PREFIX = 'https://prizes.games.example/';
export const PUBLIC_LINK_HOSTS: ReadonlySet<string> = new Set([
  'vx.example',
  'a.vx.example',
  'b.vx.example',
  'app.vx.example',
  'web.vx.example',
]);

// Pages and lists
export const MIN_PASSWORD_LENGTH = 1;
export const CHAT_LIST_LOAD_SLICE = 100;
export const CHAT_HEIGHT_PX = 72;
export const TOPIC_HEIGHT_PX = 65;
export const SHARED_MEDIA_SLICE = 42;
export const MESSAGE_SEARCH_SLICE = 42;
export const GLOBAL_SEARCH_SLICE = 20;
export const GLOBAL_TOPIC_SEARCH_SLICE = 5;
export const MEMBERS_LOAD_SLICE = 200;
export const PROFILE_SENSITIVE_AREA = 500;
export const TOPIC_LIST_SENSITIVE_AREA = 600;
export const LIST_PRELOAD_BACKWARDS = 50;
export const TOPICS_SLICE = 20;
/** The file id of messages whose file is still being uploaded. */
export const LOCAL_MEDIA_ID = 'temp';

export const GLOBAL_CACHE_CUSTOM_EMOJI_LIMIT = 150;

export const LONG_AUDIO_MIN_DURATION = 1200; // seconds
export const AUTO_LOAD_FILE_SIZES_MB: readonly number[] = [1, 5, 10, 50, 100, 500];

export const CHANNEL_ID_LENGTH = 14;
export const BIG_EMOJI_MAX_COUNT = 7;
export const EMOJI_STATUS_LOOP_LIMIT = 2;
export const STORY_TOGGLER_PREVIEW_COUNT = 3;
export const STORY_VIEWERS_CONTACTS_FILTER_MIN = 20;
export const STORY_VIEWERS_SORT_MIN_REACTIONS = 10;
export const STORY_VIEWERS_SEARCH_MIN = 15;
export const GENERAL_TOPIC_ID = 1;
export const ALL_FOLDER_ID = 0;
export const ARCHIVED_FOLDER_ID = 1;
export const GROUP_CALL_VOLUME_MULTIPLIER = 100;
export const GROUP_CALL_DEFAULT_VOLUME = 10000;

// Appearance
export const ANIMATION_LEVEL_CUSTOM = -1;
export const ANIMATION_LEVEL_MIN = 0;
export const ANIMATION_LEVEL_MED = 1;
export const ANIMATION_LEVEL_MAX = 2;
export const ANIMATION_LEVEL_DEFAULT = ANIMATION_LEVEL_MAX;

export const LIGHT_THEME_PATTERN_COLOR = '#4A8E3A8C';
export const DARK_THEME_PATTERN_COLOR = '#0A0A0A8C';
/**
 * Dispatched on the document when the theme changes. Canvas drawings need it, since style sheets can't
 * recolour them.
 */
export const THEME_CHANGE_EVENT = 'themechange';

// Times, in milliseconds unless a unit is given
export const ATTACH_BOTS_RELOAD_DELAY = 3600000;
export const ANIMATION_END_DELAY = 100;
export const SLIDE_TRANSITION_DURATION = 450;
export const SCROLL_MAX_DURATION = 600;
export const LIST_SHOW_DELAY_SHORT = 200;
export const LIST_SHOW_DELAY = 450;
/**
 * For this number of seconds after signing in, the server refuses to end
 * other sessions, because this device may belong to an intruder.
 */
export const FRESH_AUTH_PERIOD = 86400;
export const MAX_INT_32 = 2147483647;
export const SCHEDULED_WHEN_ONLINE = 2147483646;

// Layout breakpoints, px
export const MOBILE_MAX_WIDTH = 600;
export const TABLET_MAX_WIDTH = 925;
export const LARGE_SCREEN_MIN_WIDTH = 1275;
export const HEADER_WIDTH_STEP_1 = 1150;
export const HEADER_WIDTH_STEP_2 = 1340;
export const HEADER_WIDTH_STEP_3 = 1440;

// Stickers and icons
export const STICKER_SIZE_AUTH = 160;
export const STICKER_SIZE_AUTH_MOBILE = 120;
export const STICKER_SET_EAGER_COUNT = 20;

export const RECENT_SYMBOL_SET_ID = 'recent';
export const FAVORITE_SYMBOL_SET_ID = 'favorite';
export const POPULAR_SYMBOL_SET_ID = 'popular';
export const TOP_SYMBOL_SET_ID = 'top';
export const CHAT_STICKER_SET_ID = 'chatStickers';
export const PREMIUM_STICKER_SET_ID = 'premium';
export const DEFAULT_TOPIC_ICON_STICKER_ID = 'topic-default-icon';
/** The entry of the emoji status picker that removes the status. */
export const DEFAULT_STATUS_ICON_ID = 'status-default-icon';

// Elements that code outside their component looks for
export const EDITABLE_INPUT_ID = 'editable-message-text';
export const EDITABLE_INPUT_MODAL_ID = 'editable-message-text-modal';
export const EDITABLE_STORY_INPUT_ID = 'editable-story-input-text';
export const EDITABLE_INPUT_CSS_SELECTOR =
  `.messages-layout .Transition_slide-active #${EDITABLE_INPUT_ID}, ` +
  `.messages-layout .Transition > .Transition_slide-to #${EDITABLE_INPUT_ID}`;
export const EDITABLE_INPUT_MODAL_CSS_SELECTOR = `#${EDITABLE_INPUT_MODAL_ID}`;
export const CUSTOM_APPENDIX_ATTRIBUTE = 'data-has-custom-appendix';
export const MESSAGE_CONTENT_CLASS_NAME = 'message-content';
export const MESSAGE_CONTENT_SELECTOR = `.${MESSAGE_CONTENT_CLASS_NAME}`;

// Text patterns
export const EMOJI_IMG_REGEX = /<img(?![^>]*\sdata-document-id)[^>]*\salt="([^"]+)"[^>]*>/gm;
export const LINK_REGEX_SOURCE =
  '((ftp|https?):\\/\\/)?((www\\.)?[-a-zA-Z0-9@:%._+~#=]{1,256}\\.[a-zA-Z][-a-zA-Z0-9]{1,62})\\b([-a-zA-Z0-9()@:%_+.,~#?&/=]*)';
// These characters reverse the order of the letters around them, so that "exe.gpj" looks like "jpg.exe".
export const BIDI_CONTROL_REGEX = /\p{Bidi_Control}/gu;
// The end of the host is checked, because "vx.example.evil.example" is no address
// of the messenger. The subdomain can't contain characters that end the host.
export const PUBLIC_LINK_HOST_REGEX = /^(?:https?:\/\/)?(?:[-\w]{1,32}\.)?vx\.example(?::\d+)?(?=[/?#]|$)/i;

// Languages and regions
export const BASE_EMOJI_KEYWORD_LANG = 'en';
export const DEFAULT_LANG_CODE = 'en';
export const LANG_PACK_SOURCES = ['android', 'ios', 'desktop', 'macos'] as const;
export const DEFAULT_LANG_PACK = LANG_PACK_SOURCES[0];
// Common languages first, then the others by their English names.
export const TRANSLATION_LANGUAGES: readonly string[] = [
  ...['en', 'ar', 'be', 'ca', 'zh', 'nl', 'fr', 'de', 'id', 'it', 'ja', 'ko', 'pl', 'pt', 'ru', 'es', 'uk'],
  ...['af', 'sq', 'am', 'hy', 'as', 'ay', 'az', 'bm', 'eu', 'bn', 'bs', 'bg', 'ceb', 'zh-CN', 'zh-TW', 'co'],
  ...['hr', 'cs', 'da', 'dv', 'eo', 'et', 'ee', 'fi', 'fy', 'gl', 'ka', 'el', 'gn', 'gu', 'ht', 'ha'],
  ...['haw', 'he', 'iw', 'hi', 'hmn', 'hu', 'is', 'ig', 'ga', 'jv', 'kn', 'kk', 'km', 'rw', 'ku', 'ky'],
  ...['lo', 'la', 'lv', 'ln', 'lt', 'lg', 'lb', 'mk', 'mg', 'ms', 'ml', 'mt', 'mi', 'mr', 'mn', 'my'],
  ...['ne', 'no', 'ny', 'or', 'om', 'ps', 'fa', 'pa', 'ro', 'sm', 'sa', 'gd', 'sr', 'st', 'sn', 'sd'],
  ...['si', 'sk', 'sl', 'so', 'su', 'sw', 'sv', 'tl', 'tg', 'ta', 'tt', 'te', 'th', 'tr', 'tk', 'ur'],
  ...['ug', 'uz', 'vi', 'cy', 'xh', 'yi', 'yo', 'zu'],
];

// Peers, reactions, names
export const ATTACH_BOT_PEER_TYPES = ['bots', 'channels', 'chats', 'users'] as const;
export const HEART_REACTION = { emoticon: '❤' } as const;
export const SERVICE_NOTIFICATIONS_USER_ID = '777000';
export const NON_BOT_SERVICE_USER_ID = '1271266957';
export const PLACEHOLDER_CHAT_ID = '0';
export const USERNAME_PURCHASE_AVAILABLE = 'USERNAME_PURCHASE_AVAILABLE';
export const USERNAME_AUCTION_NAME = 'auction';

// Media types
export const GIF_MIME_TYPE = 'image/gif';
export const SUPPORTED_PHOTO_CONTENT_TYPES: ReadonlySet<string> = new Set(['image/png', 'image/jpeg', GIF_MIME_TYPE]);
export const SUPPORTED_VIDEO_CONTENT_TYPES: ReadonlySet<string> = new Set(['video/mp4', 'video/quicktime']);
export const SUPPORTED_MEDIA_CONTENT_TYPES: ReadonlySet<string> = new Set([
  ...SUPPORTED_PHOTO_CONTENT_TYPES,
  ...SUPPORTED_VIDEO_CONTENT_TYPES,
]);
export const SUPPORTED_AUDIO_CONTENT_TYPES: ReadonlySet<string> = new Set([
  'audio/mp3',
  'audio/ogg',
  'audio/wav',
  'audio/mpeg',
  'audio/flac',
  'audio/aac',
  'audio/m4a',
  'audio/mp4',
  'audio/x-m4a',
]);

// Account limits as [default, premium], until the server's own values are loaded
export const DEFAULT_LIMITS = {
  uploadMaxFileparts: [4000, 8000],
  stickersFaved: [5, 10],
  savedGifs: [200, 400],
  dialogFiltersChats: [100, 200],
  dialogFilters: [10, 20],
  dialogFolderPinned: [5, 10],
  captionLength: [1024, 2048],
  channels: [500, 1000],
  channelsPublic: [10, 20],
  aboutLength: [70, 140],
  chatlistInvites: [3, 100],
  chatlistJoined: [2, 20],
  recommendedChannels: [10, 100],
} as const satisfies Record<string, readonly [number, number]>;
export type LimitName = keyof typeof DEFAULT_LIMITS;
/** The server's limit for uploads is a number of parts of this size, in bytes. */
export const MAX_UPLOAD_FILEPART_SIZE = 524288;

// Messages
export const CHAT_MAIN_THREAD_ID = -1;
export const MESSAGE_DELETED = 'MESSAGE_DELETED';

export enum ApiMediaFormat {
  BlobUrl = 0,
  Progressive = 1,
  DownloadUrl = 2,
  Text = 3,
}

export const ApiMessageEntityTypes = {
  Bold: 'MessageEntityBold',
  Blockquote: 'MessageEntityBlockquote',
  BotCommand: 'MessageEntityBotCommand',
  Cashtag: 'MessageEntityCashtag',
  Code: 'MessageEntityCode',
  Email: 'MessageEntityEmail',
  Hashtag: 'MessageEntityHashtag',
  Italic: 'MessageEntityItalic',
  MentionName: 'MessageEntityMentionName',
  Mention: 'MessageEntityMention',
  Phone: 'MessageEntityPhone',
  Pre: 'MessageEntityPre',
  Strike: 'MessageEntityStrike',
  TextUrl: 'MessageEntityTextUrl',
  Url: 'MessageEntityUrl',
  Underline: 'MessageEntityUnderline',
  Spoiler: 'MessageEntitySpoiler',
  CustomEmoji: 'MessageEntityCustomEmoji',
  Unknown: 'MessageEntityUnknown',
} as const;
export type ApiMessageEntityType = (typeof ApiMessageEntityTypes)[keyof typeof ApiMessageEntityTypes];
