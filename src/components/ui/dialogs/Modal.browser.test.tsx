/*
 * Tests dialogs, and menus inside them, in a real page: which layer a key, a click or the Back
 * button reaches, where the focus goes, and when a question can be answered. The tests draw into
 * one shared container, and a handler that only records a call leaves its layer open until the
 * test renders again. Some keys are dispatched as events by pressKey, others are real presses by
 * userEvent, and the two aren't interchangeable.
 */
import '../../../styles/index.scss';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { getStepsBack, pageUpdated } from '../../../../test/page';
import { expectLinkQuestion, expectOutsideQuestion } from '../../../app/page/outsideQuestions';
import Vexel, { hasOverlayLayer, render, type VexelNode } from '../../../framework';
import Menu from '../menus/Menu';
import MenuItem from '../menus/MenuItem';
import ConfirmPrompt from './ConfirmPrompt';
import Modal from './Modal';

const container = document.body.appendChild(document.createElement('div'));

afterEach(async () => {
  vi.useRealTimers();
  render(undefined, container);
  // Effects of the removal should have run before the next test starts.
  await pageUpdated();
});

async function show(node: VexelNode) {
  // The same outer div in each call makes a later call update the shown dialogs instead of
  // building new ones.
  render(<div>{node}</div>, container);
  await pageUpdated();
}

function pressKey(key: string, init: KeyboardEventInit = {}) {
  const target = document.activeElement ?? document.body;
  // A dispatched event has no default action in the browser, so Tab moves the focus here only if a
  // handler of the page does it. It bubbles to reach handlers further up, and it is cancelable so
  // that they can call preventDefault.
  target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...init }));
}

test.each([
  ['at once', [], { closed: 0, confirmed: 1 }],
  ['after Tab has reached "Cancel"', ['Tab'], { closed: 1, confirmed: 0 }],
  ['after an arrow key has chosen the first button', ['ArrowDown'], { closed: 0, confirmed: 1 }],
])('Enter answers a destructive question %s', async (_when, keys, answer) => {
  const onClose = vi.fn();
  const confirmHandler = vi.fn();
  const confirmBelow = vi.fn();
  // The dialog below has an Enter handler too, which must stay silent while the question lies on
  // top.
  await show([
    <Modal isOpen onEnter={confirmBelow} />,
    <ConfirmPrompt isOpen text="Delete?" confirmIsDestructive confirmHandler={confirmHandler} onClose={onClose} />,
  ]);

  // A repeated keydown comes from a key that is held down, perhaps since before the dialog opened.
  // It must not count as an answer, so the totals below include only the later Enter.
  pressKey('Enter', { repeat: true });
  for (const key of keys) pressKey(key);
  pressKey('Enter');
  expect({ closed: onClose.mock.calls.length, confirmed: confirmHandler.mock.calls.length }).toEqual(answer);
  expect(confirmBelow).not.toHaveBeenCalled();
});

test('a double click answers a question only once', async () => {
  const confirmHandler = vi.fn();
  await show(<ConfirmPrompt isOpen text="Send?" confirmHandler={confirmHandler} onClose={() => {}} />);
  const button = document.querySelector('.confirm-dialog-button')!;
  // The detail of a mouse event counts the presses in quick succession, and AnswerButton ignores a
  // press whose detail is 2 or more. The answer is given on mousedown, so no click event is
  // needed.
  for (const detail of [1, 2]) button.dispatchEvent(new MouseEvent('mousedown', { detail, bubbles: true }));
  expect(confirmHandler).toHaveBeenCalledOnce();
});

test('a question that a link or another app has opened can only be answered after a second', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const confirmHandler = vi.fn();
  const prompt = (isOpen: boolean) => (
    <ConfirmPrompt isOpen={isOpen} text="Add the folder?" confirmHandler={confirmHandler} onClose={() => {}} />
  );
  // Asks the browser what lies at a point just inside the first button. The result is undefined if
  // something covers the button or if it doesn't take the pointer.
  const findAnswer = () => {
    const { x, y } = document.querySelector('.confirm-dialog-button')!.getBoundingClientRect();
    return document.elementFromPoint(x + 10, y + 10)?.closest('button');
  };
  // Announced before the prompt opens, so that the prompt counts as opened from outside.
  expectOutsideQuestion();
  await show(prompt(true));
  expect(findAnswer()).toBeFalsy();
  vi.advanceTimersByTime(1000);
  await pageUpdated();
  expect(findAnswer()).toBeTruthy();
  // Even after the second has passed, Enter doesn't confirm a question from outside. Only the
  // button does.
  pressKey('Enter');
  expect(confirmHandler).not.toHaveBeenCalled();

  // The next prompt is opened by the user, so it can be answered at once.
  await show(prompt(false));
  await show(prompt(true));
  expect(findAnswer()).toBeTruthy();

  // A link can make the open prompt ask another question.
  expectLinkQuestion();
  // The prompt isn't rendered again by the test here. The announcement alone must put its buttons
  // out of reach.
  await pageUpdated();
  expect(findAnswer()).toBeFalsy();
  vi.advanceTimersByTime(1000);
  await pageUpdated();
  expect(findAnswer()).toBeTruthy();
});

test('Back and Escape close what lies on top: a menu first, then its dialog', async () => {
  const closed: string[] = [];
  // The handlers only record their calls, so a layer stays open until the test renders it closed.
  // That is why 'menu' can be reported twice.
  const renderModal = ({ isModalOpen = true, isMenuOpen = false }) => (
    <Modal isOpen={isModalOpen} onClose={() => closed.push('modal')}>
      <Menu isOpen={isMenuOpen} onClose={() => closed.push('menu')} />
    </Modal>
  );
  await show(renderModal({}));
  await show(renderModal({ isMenuOpen: true }));
  pressKey('Escape');
  expect(closed).toEqual(['menu']);
  // The menu was asked to close but is still rendered open, so the history must again hold two
  // steps, with the dialog below it.
  await expect.poll(getStepsBack).toBe(2);

  window.history.back();
  await vi.waitFor(() => expect(closed).toEqual(['menu', 'menu']));
  await show(renderModal({}));
  // The menu is gone, but the dialog is still a layer.
  expect(hasOverlayLayer()).toBe(true);

  window.history.back();
  await vi.waitFor(() => expect(closed).toEqual(['menu', 'menu', 'modal']));
  await show(renderModal({ isModalOpen: false }));
  expect(hasOverlayLayer()).toBe(false);
});

test.each([
  ['dialog', (onClose: () => void) => <Modal isOpen onClose={onClose} />],
  ['menu', (onClose: () => void) => <Menu isOpen onClose={onClose} />],
])('Escape closes a %s in the same frame in which it opens', (_what, renderLayer) => {
  const onClose = vi.fn();
  render(<div>{renderLayer(onClose)}</div>, container);
  // There is no wait for the page after render, so the key arrives before the next frame.
  pressKey('Escape');
  expect(onClose).toHaveBeenCalledOnce();
});

test('a click beside a menu in a dialog closes only the menu', async () => {
  const onClose = vi.fn();
  const onMenuClose = vi.fn();
  const renderModal = (isMenuOpen: boolean) => (
    <Modal isOpen onClose={onClose}>
      <Menu isOpen={isMenuOpen} onClose={onMenuClose} />
    </Modal>
  );
  await show(renderModal(false));
  // Waits for the dialog's own animations to finish, so that the menu opens in a dialog that has
  // come to rest.
  await Promise.all(
    document
      .querySelector('.modal-dialog')!
      .getAnimations()
      .map(({ finished }) => finished),
  );
  await show(renderModal(true));

  // The point lies in the corner of the page, away from the dialog. Without force, the click would
  // wait for the body to be uncovered, which it isn't while a dialog is open.
  await userEvent.click(document.body, { position: { x: 5, y: 5 }, force: true });
  expect(onMenuClose).toHaveBeenCalledOnce();
  expect(onClose).not.toHaveBeenCalled();
});

test.each([
  ['at its control', false, 'After'],
  ['in front of the page', true, 'Opener'],
])('Tab closes a menu %s, and the focus stays in the dialog', async (_place, withPortal, nextStop) => {
  // Closing the menu draws the same dialog again without it, as a real parent would. onClose
  // doesn't wait for that, hence the pageUpdated after the Tab below.
  const draw = (isOpen: boolean) =>
    show(
      <Modal isOpen>
        <button type="button">First</button>
        <button type="button">Opener</button>
        <Menu isOpen={isOpen} withPortal={withPortal} ariaLabel="Actions" onClose={() => void draw(false)}>
          <MenuItem>One</MenuItem>
          <MenuItem>Two</MenuItem>
        </Menu>
        <button type="button">After</button>
      </Modal>,
    );
  const getFocused = () => document.activeElement?.textContent;
  await draw(false);
  // Moves on until the opener has the focus, because the menu's return of the focus depends on
  // where it was. The loop relies on Tab reaching that button at some point.
  while (getFocused() !== 'Opener') await userEvent.keyboard('{Tab}');
  await draw(true);
  expect(getFocused()).toBe('One');

  await userEvent.keyboard('{Tab}');
  await pageUpdated();
  // A menu at its control lets Tab go on to the next button, 'After'. A menu in front of the page
  // gives the focus back to 'Opener'.
  expect(getFocused()).toBe(nextStop);
  expect(document.querySelector('[role="menu"]')).toBeNull();
});

test('in a question, Tab reaches the buttons in the order in which they stand', async () => {
  await show(
    <ConfirmPrompt isOpen text="Leave the group?" confirmLabel="Leave" confirmHandler={() => {}} onClose={() => {}} />,
  );
  const seen: (string | null)[] = [];
  // The last entry holds Shift down during Tab and so steps backwards.
  for (const key of ['{Tab}', '{Tab}', '{Shift>}{Tab}{/Shift}']) {
    await userEvent.keyboard(key);
    seen.push(document.activeElement!.textContent);
  }
  // ConfirmPrompt writes the confirm button before Cancel in its markup, yet Cancel is the first
  // stop. The expected order is therefore not that of the markup.
  expect(seen).toEqual(['Cancel', 'Leave', 'Cancel']);
});

test('the focus stays in the dialog and returns to where it was', async () => {
  const renderPage = (isOpen: boolean) => [
    <input id="outside" />,
    <Modal isOpen={isOpen}>
      <input id="first" />
      <button type="button" disabled>
        Off
      </button>
      {['one', 'two', 'three'].map((id) => (
        <input type="radio" name="choice" id={id} defaultChecked={id === 'two'} />
      ))}
      <button type="button" id="last">
        On
      </button>
    </Modal>,
  ];
  await show(renderPage(false));
  document.getElementById('outside')!.focus();
  await show(renderPage(true));

  const visited = ['Tab', 'Tab', 'Tab', 'Tab'].map((key) => {
    pressKey(key);
    return document.activeElement!.id;
  });
  pressKey('Tab', { shiftKey: true });
  // The radios are one stop, at the checked 'two', and the disabled button is skipped. The fourth
  // Tab wraps from 'last' to 'first', and Shift+Tab wraps back.
  expect([...visited, document.activeElement!.id]).toEqual(['first', 'two', 'last', 'first', 'last']);

  await show(renderPage(false));
  expect(document.activeElement!.id).toBe('outside');
});

test('a question that opens from a menu returns the focus to the control that opened the menu', async () => {
  const renderPage = ({ isMenuOpen = false, isAsking = false }) => [
    <button type="button" id="message" />,
    <Menu isOpen={isMenuOpen} ariaLabel="More">
      <MenuItem>Delete</MenuItem>
    </Menu>,
    <ConfirmPrompt isOpen={isAsking} text="Delete?" confirmHandler={() => {}} onClose={() => {}} />,
  ];
  await show(renderPage({}));
  const message = document.getElementById('message')!;
  message.focus();
  await show(renderPage({ isMenuOpen: true }));
  expect(document.activeElement!.role).toBe('menuitem');
  // The menu closes in the same render in which the question opens. The focused menu item
  // disappears, so the place to return to must be the one from before the menu.
  await show(renderPage({ isAsking: true }));
  expect(document.activeElement!.closest('.Modal')).toBeTruthy();
  await show(renderPage({}));
  expect(document.activeElement).toBe(message);
});

test('a closing dialog keeps its content and ignores a second click, and is then removed', async () => {
  const onCloseAnimationEnd = vi.fn();
  const renderModal = (isOpen: boolean, text: string) => (
    <Modal isOpen={isOpen} onCloseAnimationEnd={onCloseAnimationEnd}>
      {text}
    </Modal>
  );
  // Looks at the centre of the window, where the open dialog lies. A closing dialog may still be
  // visible there but must not be hit.
  const isInReach = () => Boolean(document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest('.modal-dialog'));
  await show(renderModal(true, 'Old'));
  expect(isInReach()).toBe(true);
  // Faked only after the dialog has opened, so that its removal waits for runAllTimers and the
  // closing state can be checked.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await show(renderModal(false, 'New'));
  // The new text arrives together with isOpen being false and must not show while the dialog
  // closes.
  expect(document.querySelector('.Modal')!.textContent).toBe('Old');
  expect(isInReach()).toBe(false);
  vi.runAllTimers();
  await pageUpdated();
  expect(onCloseAnimationEnd).toHaveBeenCalledOnce();
  // The end of the animation is reported first, and the elements are gone after one more update.
  await pageUpdated();
  expect(document.querySelector('.Modal')).toBeNull();
});

test('a dialog that opens in the middle of a sentence neither takes its letters nor its Enter', async () => {
  const confirmHandler = vi.fn();
  const prompt = (isOpen: boolean) => (
    <>
      <textarea />
      <ConfirmPrompt isOpen={isOpen} text="Join the group?" confirmHandler={confirmHandler} onClose={() => {}} />
    </>
  );
  await show(prompt(false));
  const field = document.querySelector('textarea')!;
  field.focus();
  await userEvent.keyboard('The key ');
  // The textarea has the focus when the prompt opens, and the rest of the sentence must still land
  // in it.
  await show(prompt(true));
  await userEvent.keyboard('is 4471{Enter}');
  // There is no line break at the end, so the Enter neither reached the field nor confirmed the
  // question.
  expect(field.value).toBe('The key is 4471');
  expect(confirmHandler).not.toHaveBeenCalled();
});
