/**
 * Holds the web pages that stand in for a card provider and a bank, as plain strings with their
 * scripts inside. Both are built by `page` and report to the window that embeds them through
 * `TELL`. The provider's page trades the card for a token and passes on only that token. The
 * bank's page shows its question or its confirm button depending on the address's hash, so going
 * back returns to the question. Confirming posts to the page's own address and sends no message to
 * the parent, whereas declining does.
 */
const STYLE = `
  body { max-width: 22rem; margin: 0 auto; padding: 1.5rem; font: 1rem/1.5 sans-serif; color: #222; }
  input, button { box-sizing: border-box; width: 100%; margin: .25rem 0 .75rem; padding: .75rem; font: inherit; }
  input { border: 1px solid #bbb; border-radius: .5rem; }
  button { border: 0; border-radius: .5rem; background: #2b6; color: #fff; cursor: pointer; }
  button.no { background: #777; }
  .error { color: #b22; }
`;

/**
 * The title serves as both the document's title and its heading. The body is inserted as markup,
 * so it may bring its own scripts, and these can use elements that stand above them.
 */
export const page = (title: string, body: string) => `<!doctype html>
<html lang="en">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>${title}</title>
  <style>${STYLE}</style>
  <h1>${title}</h1>
  ${body}
</html>`;

/**
 * This is script source, to be placed inside a page's script before the first use of `tell`. The
 * event is sent as a JSON string, so the receiver has to parse it.
 */
export const TELL = `const tell = (eventType, eventData) => parent.postMessage(JSON.stringify({ eventType, eventData }), '*');`;

/** The page on which the user enters the card at the provider. */
export const providerPage = page(
  'Smart Glocal',
  `<form>
    <label>Card number <input name="number" inputmode="numeric" autocomplete="cc-number" required></label>
    <label>Month and year <input name="expiry" placeholder="MM/YY" autocomplete="cc-exp" required></label>
    <label>Security code <input name="code" inputmode="numeric" autocomplete="cc-csc" required></label>
    <p class="error" role="alert"></p>
    <button>Pay by card</button>
  </form>
  <script>
    ${TELL}
    document.querySelector('form').addEventListener('submit', async (event) => {
      event.preventDefault();
      const { number, expiry, code } = Object.fromEntries(new FormData(event.target));
      const [month, year] = expiry.split('/');
      const card = { number: number.replace(/\\D/g, ''), expiration_month: month, expiration_year: year, security_code: code };
      const response = await fetch('/cds/v1/tokenize/card', { method: 'POST', body: JSON.stringify({ card }) });
      const { status, data } = await response.json();
      if (status === 'ok') tell('payment_form_submit', { credentials: { type: 'card', token: data.token } });
      else document.querySelector('.error').textContent = 'This card is not accepted.';
    });
  </script>`,
);

/** Like the pages of many banks, this one has two steps, and the second adds an entry to the browser's history. */
export const bankPage = (text: string) =>
  page(
    'Harbour Bank',
    `<p>${text}</p>
    <div id="question"><button id="next">Yes, that is me</button><button id="decline" class="no">Decline</button></div>
    <div id="answer" hidden><button id="confirm">Confirm the payment</button></div>
    <script>
      ${TELL}
      const show = () => {
        question.hidden = location.hash === '#confirm';
        answer.hidden = !question.hidden;
      };
      next.onclick = () => { history.pushState(1, '', '#confirm'); show(); };
      onpopstate = show;
      decline.onclick = () => tell('payment_declined');
      document.getElementById('confirm').onclick = () => fetch(location.pathname, { method: 'POST' });
    </script>`,
  );
