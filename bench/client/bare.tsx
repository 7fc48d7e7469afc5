/**
 * The fastest page that one could build: stored rows in plain elements, of which a new message moves one to the top.
 */
type Row = { title: string; text: string; unreadCount: number };

const ROW_HEIGHT = 72;

const list = document.querySelector('.chat-list')!;
/**
 * The order of this array is the order on the screen. Elements keep their place in the document
 * and move by `top` alone.
 */
const rows = readRows().map((row) => {
  const element = document.createElement('div');
  element.className = 'row';
  element.innerHTML = '<a><b></b><h4></h4><p></p></a>';
  element.addEventListener('click', () => {
    document.querySelector('.MessageList')!.innerHTML = `<p class="Message">${row.text}</p>`;
  });
  return { ...row, element };
});
for (const [index, row] of rows.entries()) {
  draw(row, index);
  list.append(row.element);
}

/**
 * The first visit makes 20 rows and stores them; later ones read them back. Received messages
 * aren't stored.
 */
function readRows(): Row[] {
  const stored = localStorage.getItem('rows');
  if (stored) return JSON.parse(stored);
  const made = Array.from({ length: 20 }, (_, i) => ({ title: `Person ${i + 1}`, text: 'Hello', unreadCount: 0 }));
  localStorage.setItem('rows', JSON.stringify(made));
  return made;
}

function draw({ element, title, text, unreadCount }: (typeof rows)[0], index: number) {
  element.style.top = `${index * ROW_HEIGHT}px`;
  element.querySelector('h4')!.textContent = title;
  element.querySelector('p')!.textContent = text;
  element.querySelector('b')!.textContent = `${unreadCount || ''}`;
}

/**
 * Moves the eighth row to the top, so the first eight rows take turns and the others stay put. The
 * row that was at index 3 gets index 4 and a `top` of 288 px.
 */
function receive(text: string) {
  const [row] = rows.splice(7, 1);
  rows.unshift(row);
  row.text = text;
  row.unreadCount++;
  draw(row, 0);
  for (const [index, { element }] of rows.entries()) element.style.top = `${index * ROW_HEIGHT}px`;
}

Object.assign(window, {
  // `count` has to be at least 1: it is lowered before the check, and 0 would go on below zero
  // without end.
  receiveMany: (count: number, perSecond: number) =>
    new Promise<void>((resolve) => {
      const timer = setInterval(() => {
        receive(`Message ${count}`);
        if (--count) return;
        clearInterval(timer);
        resolve();
      }, 1000 / perSecond);
    }),
});
