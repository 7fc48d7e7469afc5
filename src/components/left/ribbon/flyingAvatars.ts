import { queueMeasureTask, queueMutateTask, startHeavyAnimation } from '../../../framework';
import { ANIMATION_END_DELAY } from '../../../shared/constants';

export const STORY_RIBBON_ANIMATION_DURATION = 250;

type Flight = { avatar: HTMLElement; box: DOMRect; togglerBox: DOMRect; isInToggler: boolean };

let finishFlights: (() => void) | undefined;

/** Moves the avatars from the small button in the header to their places in the row that opens below. */
export function animateTogglerToRibbon(isArchived: boolean) {
  animate(isArchived, 'normal');
}

export function animateRibbonToToggler(isArchived: boolean) {
  animate(isArchived, 'reverse');
}

function animate(isArchived: boolean, direction: PlaybackDirection) {
  startHeavyAnimation(STORY_RIBBON_ANIMATION_DURATION + ANIMATION_END_DELAY);
  queueMeasureTask(() => {
    finishFlights?.();
    const screen = document.querySelector<HTMLElement>(isArchived ? '.ArchivedChats' : '#LeftColumn-main');
    const screenBox = screen?.getBoundingClientRect();
    const flights = screen ? planFlights(screen) : [];
    queueMutateTask(() => {
      const animations = flights.flatMap((flight) => fly(flight, screen!, screenBox!, direction));
      finishFlights = () => {
        for (const animation of animations) animation.finish();
      };
    });
  });
}

/** Only the first people have an avatar on the button. The other avatars start behind it. */
function planFlights(screen: HTMLElement): Flight[] {
  const togglerAvatars = Array.from(screen.querySelectorAll<HTMLElement>('.StoryToggler .Avatar'));
  const row = screen.querySelector('.StoryRibbon');
  if (!togglerAvatars.length || !row) return [];

  const { left, right, width } = row.getBoundingClientRect();
  // On phones, the column is hidden while a chat is open.
  if (!width) return [];

  const avatars = Array.from(row.querySelectorAll<HTMLElement>('.RibbonPeer > .Avatar'));
  return avatars.flatMap((avatar) => {
    const box = avatar.getBoundingClientRect();
    if (box.left > right || box.right < left) return [];

    const counterpart = togglerAvatars.find(({ dataset }) => dataset.peerId === avatar.dataset.peerId);
    const togglerBox = (counterpart ?? togglerAvatars[0]).getBoundingClientRect();
    return [{ avatar, box, togglerBox, isInToggler: Boolean(counterpart) }];
  });
}

function fly(
  { avatar, box, togglerBox, isInToggler }: Flight,
  screen: HTMLElement,
  screenBox: DOMRect,
  direction: PlaybackDirection,
) {
  const timing = { duration: STORY_RIBBON_ANIMATION_DURATION, easing: 'ease', direction, fill: 'forwards' } as const;
  const copy = copyAvatar(avatar);
  copy.style.left = `${box.left - screenBox.left}px`;
  copy.style.top = `${box.top - screenBox.top}px`;
  if (isInToggler) copy.style.zIndex = '12';
  screen.append(copy);

  const scale = togglerBox.width / box.width;
  const toToggler = `translate(${togglerBox.left - box.left}px, ${togglerBox.top - box.top}px) scale(${scale})`;
  const flight = copy.animate(
    [
      { transform: toToggler, opacity: Number(isInToggler) },
      { transform: 'none', opacity: 1 },
    ],
    timing,
  );
  flight.onfinish = () => queueMutateTask(() => copy.remove());
  // The real avatar is hidden while its copy flies. If the row closes, the avatar stays hidden until it is removed.
  const wait = avatar.animate({ opacity: [0, 0] }, { ...timing, fill: direction === 'reverse' ? 'forwards' : 'none' });
  return [flight, wait];
}

function copyAvatar(avatar: HTMLElement) {
  const copy = avatar.cloneNode(true) as HTMLElement;
  copy.removeAttribute('id');
  copy.classList.add('flying-avatar');
  const canvas = avatar.querySelector('canvas');
  // `cloneNode` doesn't copy the content of a canvas.
  if (canvas) copy.querySelector('canvas')!.getContext('2d')!.drawImage(canvas, 0, 0);
  return copy;
}
