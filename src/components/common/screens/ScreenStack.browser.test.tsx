/*
 * Runs a `ScreenStack` in a real browser and checks how it goes back, where the focus returns and
 * which typed text survives. `House` holds the current screen in its state and starts at the
 * deepest one, so that the whole chain of parents exists from the first render. Screens change
 * asynchronously, so the helpers poll the active slide before a test goes on.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import Vexel, { useState } from '../../../framework';
import { setGlobal } from '../../../global';
import ScreenStack from './ScreenStack';
import type { ScreenProps, ScreenTable } from './screenTable';

enum Rooms {
  Hall = 0,
  Attic = 1,
  Cellar = 2,
  Wine = 3,
}

/**
 * Holds the rooms whose latest render had `isActive` set. It is shared by all tests and isn't
 * emptied between them.
 */
const activeRooms = new Set<Rooms>();

/**
 * The button selects the next number, so Cellar (2) opens Wine (3).
 */
const Room = ({ screen, isActive, onScreenSelect }: ScreenProps<Rooms>) => {
  if (isActive) activeRooms.add(screen);
  else activeRooms.delete(screen);
  return (
    <>
      <p>{Rooms[screen]}</p>
      <input aria-label={Rooms[screen]} />
      <button type="button" onClick={() => onScreenSelect(screen + 1)}>
        On
      </button>
    </>
  );
};

/**
 * Cellar names its parent with a function and Wine with a plain value, so that both forms are used
 * on the path Hall, Cellar, Wine.
 */
const screens: ScreenTable<Rooms> = {
  [Rooms.Hall]: { title: 'Hall', component: Room },
  [Rooms.Attic]: { title: 'Attic', parent: Rooms.Hall, component: Room },
  [Rooms.Cellar]: { title: 'Cellar', parent: () => Rooms.Hall, component: Room },
  [Rooms.Wine]: { title: 'Wine', parent: Rooms.Cellar, component: Room },
};

const onClose = vi.fn();

const House = () => {
  const [screen, setScreen] = useState<Rooms>(Rooms.Wine);
  return (
    <ScreenStack
      id="House"
      screens={screens}
      currentScreen={screen}
      isActive
      onScreenSelect={setScreen}
      onClose={onClose}
    />
  );
};

beforeEach(() => setGlobal(makeGlobal()));

const getShown = () => document.querySelector('#House > .Transition_slide-active p')?.textContent;
const getStepsBack = () => (history.state as { index: number } | null)?.index;

test.each([
  ['the header', () => userEvent.click(document.querySelector('#House > .Transition_slide-active button')!)],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ["the browser's button", async () => history.back()],
])('%s leads to the parent screens, and then closes the stack', async (_name, goBack) => {
  // The three cases share one mock, so the call from the case before has to be forgotten.
  onClose.mockClear();
  renderInPage(<House />);

  for (const [room, stepsBack] of [
    ['Wine', 3],
    ['Cellar', 2],
    ['Hall', 1],
  ]) {
    await expect.poll(getShown).toBe(room);
    // The history index should match the length of the path: 3 for Wine, 2 for Cellar, 1 for Hall.
    await expect.poll(getStepsBack).toBe(stepsBack);
    expect(onClose).not.toHaveBeenCalled();
    await goBack();
  }
  await expect.poll(() => onClose.mock.calls.length).toBe(1);
  // `House` doesn't react to `onClose`, so Hall stays active, while Wine and Cellar must have been
  // rendered again as inactive.
  expect([...activeRooms]).toEqual([Rooms.Hall]);
});

const findField = async (room: Rooms) => {
  await expect.poll(getShown).toBe(Rooms[room]);
  return document.querySelector<HTMLInputElement>(`#House input[aria-label="${Rooms[room]}"]`)!;
};
/**
 * A click from a script doesn't move the focus, so the element that had it before the next screen
 * opens keeps it until then.
 */
const pressOn = () => document.querySelector<HTMLElement>('#House > .Transition_slide-active p ~ button')!.click();

test('going back returns the focus to the element that had it last, not to a field used earlier', async () => {
  renderInPage(
    <>
      <House />
      <div id="message" contentEditable />
    </>,
  );
  await pageUpdated();
  await userEvent.keyboard('{Escape}');
  await userEvent.click(await findField(Rooms.Cellar));
  // The focus moves from the field in Cellar to an element outside the stack, which is the one
  // that has to get it back.
  await userEvent.click(document.getElementById('message')!);
  pressOn();
  await userEvent.click(await findField(Rooms.Wine));
  await userEvent.keyboard('{Escape}');
  await findField(Rooms.Cellar);
  await expect.poll(() => document.activeElement!.id).toBe('message');
});

test('typed text stays while a deeper screen is open, and is cleared when its own screen is left', async () => {
  renderInPage(<House />);
  // The screen only listens to the keyboard after its first render.
  await pageUpdated();
  await userEvent.keyboard('{Escape}');
  await userEvent.fill(await findField(Rooms.Cellar), 'keys');
  pressOn();
  await userEvent.fill(await findField(Rooms.Wine), 'red');
  await userEvent.keyboard('{Escape}');
  expect((await findField(Rooms.Cellar)).value).toBe('keys');
  pressOn();
  // Opening Wine again raises its count from 1 to 2 in `ScreenStack`, and the new key gives it an
  // empty field.
  expect((await findField(Rooms.Wine)).value).toBe('');
});
