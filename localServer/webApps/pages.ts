/*
 * Holds the HTML of the bots' pages, the game and the sign-in site. All but the site are put
 * together once, when the module loads, so their `${}` parts are filled in here and not in the
 * browser. Within a page, `tell` sends events to the client, and the bots' pages also use `listen`
 * to hear its answers. `appPage` chooses by the name of the bot.
 */
import { page, TELL } from '../payments/pages';

/** One example for each event that a page can send to the client. */
const WORDS: [label: string, eventType: string, eventData?: object][] = [
  ['Send data', 'web_app_data_send', { data: 'Table 4, at eight' }],
  [
    'Show the button',
    'web_app_setup_main_button',
    { is_visible: true, is_active: true, text: 'Pay', color: '#b3541e', text_color: '#ffffff' },
  ],
  [
    'Let the button wait',
    'web_app_setup_main_button',
    { is_visible: true, is_active: false, is_progress_visible: true, text: 'Pay' },
  ],
  ['Hide the button', 'web_app_setup_main_button', { is_visible: false }],
  ['Show Back', 'web_app_setup_back_button', { is_visible: true }],
  ['Hide Back', 'web_app_setup_back_button', { is_visible: false }],
  ['Show Settings', 'web_app_setup_settings_button', { is_visible: true }],
  ['Ask before closing', 'web_app_setup_closing_behavior', { need_confirmation: true }],
  ['Dark header', 'web_app_set_header_color', { color: '#1b3a4b' }],
  ['Light header', 'web_app_set_header_color', { color: '#ffe8a3' }],
  ['Header of the theme', 'web_app_set_header_color', { color_key: 'secondary_bg_color' }],
  ['Background', 'web_app_set_background_color', { color: '#dfe7da' }],
  [
    'Popup',
    'web_app_open_popup',
    {
      title: 'A window seat?',
      message: 'The one by the door is free as well.',
      buttons: [
        { id: 'window', type: 'default', text: 'Window' },
        { id: 'none', type: 'destructive', text: 'No table' },
        { id: 'back', type: 'cancel' },
      ],
    },
  ],
  ['Phone number', 'web_app_request_phone'],
  ['May we write?', 'web_app_request_write_access'],
  ['Invoice', 'web_app_open_invoice', { slug: 'paint' }],
  ['Unknown invoice', 'web_app_open_invoice', { slug: 'none' }],
  ['Link', 'web_app_open_link', { url: 'https://example.org' }],
  ['Link in the messenger', 'web_app_open_vx_link', { path_full: '/show_and_tell' }],
  ['Search books', 'web_app_switch_inline_query', { query: 'river', chat_types: ['users', 'groups'] }],
  ['Ask the server', 'web_app_invoke_custom_method', { req_id: '1', method: 'echo', params: { seats: 2 } }],
  ['Ask a slow server', 'web_app_invoke_custom_method', { req_id: '2', method: 'slow', params: { seats: 4 } }],
  ['Clipboard', 'web_app_read_text_from_clipboard', { req_id: '3' }],
  ['QR code', 'web_app_open_scan_qr_popup', {}],
  ['Size', 'web_app_request_viewport'],
  ['Theme', 'web_app_request_theme'],
  ['Close', 'web_app_close'],
];

/** Takes the colours of the client, and tells it that the page is there. */
const FOLLOW_THEME = `
  ${TELL}
  const listen = (hear) => addEventListener('message', ({ source, data }) => {
    if (source === parent) hear(JSON.parse(data));
  });
  listen(({ eventType, eventData }) => {
    if (eventType === 'theme_changed') {
      document.body.style.setProperty('--bg', eventData.theme_params.bg_color);
      document.body.style.setProperty('--text', eventData.theme_params.text_color);
    }
    if (eventType === 'set_custom_style') {
      document.head.append(Object.assign(document.createElement('style'), { textContent: eventData }));
    }
  });
  tell('iframe_ready', { reload_supported: false });
  tell('web_app_ready');
  tell('web_app_request_theme');
`;

/**
 * Until the client sends its theme, the variables are unset and the page is dark on white.
 * `FOLLOW_THEME` sets them on the body.
 */
const LOOK = `<style>
  body { background: var(--bg, #fff); color: var(--text, #222); }
  ul { padding: 0; list-style: none; }
  li { display: flex; justify-content: space-between; gap: 1rem; padding: .5rem 0; border-top: 1px solid #8884; }
</style>`;

/**
 * The query id comes from the part of the address behind the "#", where `AppDesk.pageOf` puts it.
 * If there is one, the text goes to `/apps/result`, and `sendResult` posts it to the chat.
 * Otherwise the data goes to the client as an event. The form disappears on the first submit,
 * which fits the query id: `sendResult` deletes it, so it works only once. The confirmation
 * appears without waiting for the server.
 */
const tablePage = page(
  'Book a table',
  `${LOOK}
  <form>
    <p>For whom? <input id="guests" placeholder="Names of your guests"></p>
    <button>Book the table</button>
  </form>
  <p role="status"></p>
  <script>
    ${FOLLOW_THEME}
    const query = new URLSearchParams(location.hash.slice(1)).get('query');
    document.querySelector('form').addEventListener('submit', (event) => {
      event.preventDefault();
      event.target.hidden = true;
      document.querySelector('[role=status]').textContent = 'Table 4 is yours, at eight.';
      // A page that was opened in a chat tells the chat. One that was opened by a key tells its bot.
      if (query) {
        fetch('/apps/result', { method: 'POST', body: JSON.stringify({ query, text: 'We have a table by the window!' }) });
      } else tell('web_app_data_send', { data: 'Table 4, at eight' });
    });
  </script>`,
);

/**
 * The texts go into the markup as they stand, so rows must already be valid HTML, like the
 * literals below. Joining with an empty separator keeps out the commas that an array would
 * otherwise leave between the items.
 */
const listOf = (rows: [string, string][]) =>
  `<ul>${rows.map(([name, more]) => `<li><b>${name}</b><span>${more}</span></li>`).join('')}</ul>`;

/**
 * The script uses `buy` without looking it up, because browsers offer elements with an id as
 * global variables. Changing the id breaks the button. The page only names the invoice by its
 * slug, and opening it is up to the client.
 */
const ferryPage = page(
  'Ferry tickets',
  `${LOOK}
  <p>To the islands, every hour from pier 2. Dogs sail free.</p>
  ${listOf([
    ['First boat', '6:10'],
    ['Last boat', '23:10'],
    ['Crossing', '35 minutes'],
  ])}
  <button id="buy">Buy a ticket</button>
  <script>
    ${FOLLOW_THEME}
    buy.onclick = () => tell('web_app_open_invoice', { slug: 'ferry' });
  </script>`,
);

/**
 * Apart from the messages in `FOLLOW_THEME`, this page sends nothing. It shows how a page without
 * any actions takes on the theme.
 */
const marketPage = page(
  'Tonight at the market',
  `${LOOK}
  ${listOf([
    ['Grilled corn', 'stall 3'],
    ['Paper lanterns', 'stall 7'],
    ['Plum cake', 'stall 8, until it is gone'],
    ['Old maps', 'stall 12'],
  ])}
  <script>${FOLLOW_THEME}</script>`,
);

/** A page with a button for every event, and a list of what the client has sent back. */
const samplePage = page(
  'Everything a page can say',
  `${LOOK}
  <style>
    #words { display: grid; grid-template-columns: 1fr 1fr; gap: .5rem; }
    #words button { margin: 0; }
    #heard li { display: block; font: .75rem/1.4 monospace; overflow-wrap: anywhere; }
  </style>
  <div id="words"></div>
  <ul id="heard" aria-label="Heard"></ul>
  <script>
    ${FOLLOW_THEME}
    for (const [label, type, data] of ${JSON.stringify(WORDS)}) {
      const button = document.createElement('button');
      button.textContent = label;
      button.onclick = () => tell(type, data);
      words.append(button);
    }
    listen(({ eventType, eventData }) => {
      const entry = document.createElement('li');
      entry.textContent = eventType + ' ' + JSON.stringify(eventData ?? null);
      heard.prepend(entry);
    });
  </script>`,
);

/**
 * The names are those that `AppDesk.pageOf` writes into the path, so `/apps/ferrybot` leads to the
 * ferry page. The pages are read when this object is created, so they have to be declared above
 * it.
 */
const APP_PAGES: Partial<Record<string, string>> = {
  tablebot: tablePage,
  ferrybot: ferryPage,
  marketbot: marketPage,
};

/**
 * A name that is not in the table is no error: it gets the page with a button for each event.
 */
export const appPage = (bot: string) => APP_PAGES[bot] ?? samplePage;

/**
 * Takes only `TELL`, so it neither follows the theme nor reports that it is ready. The score lives
 * in the text of the output element and has to become a number before the addition: "4" then gives
 * 5, where adding to the text would give "41". `share_score` is sent without the score.
 */
export const gamePage = page(
  'Catch the Ferry',
  `<p>Jump when you can. So far: <output id="score">0</output></p>
  <button id="jump">Jump</button>
  <button id="share">Share my score</button>
  <script>
    ${TELL}
    jump.onclick = () => { score.textContent = Number(score.textContent) + 1; };
    share.onclick = () => tell('share_score');
  </script>`,
);

/**
 * The name comes from the address of the request, so it must be escaped before it goes into the
 * page. `escapeHtml` is declared further down, which works because this function runs only after
 * the module has loaded.
 */
export const sitePage = (name: string | null) =>
  page('Ferry timetable', name ? `<p>Welcome on board, ${escapeHtml(name)}!</p>` : '<p>Welcome, stranger.</p>');

/**
 * Each of the five characters becomes a numeric reference: `<` has the code 60 and turns into
 * `&#60;`. A single pass matters, since a second one would escape the new ampersands again.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (char) => `&#${char.charCodeAt(0)};`);
