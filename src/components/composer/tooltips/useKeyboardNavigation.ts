import {
  attachKeyHandlers,
  type KeyHandlers,
  useDeferredEffect,
  useStableCallback,
  useState,
} from '../../../framework';

type Options<Item> = {
  isActive: boolean;
  isHorizontal?: boolean;
  items: readonly Item[] | undefined;
  shouldSelectOnTab?: boolean;
  /** Nothing is selected at first. */
  shouldRemoveSelectionOnReset?: boolean;
  noArrowNavigation?: boolean;
  /** The list closes a moment after the text has changed. By returning false this leaves the keys of that time to the text. */
  isMeant?: () => boolean;
  /** By returning false it leaves the key to the next item, and then to the input. */
  // biome-ignore lint/suspicious/noConfusingVoidType: most handlers return nothing
  onSelect: (item: Item) => boolean | void;
  onClose: () => void;
};

/** Lets people choose from a list while the caret stays in the message input. Gives the index of the selected item, or −1. */
export function useKeyboardNavigation<Item>({
  isActive,
  isHorizontal,
  items,
  shouldSelectOnTab,
  shouldRemoveSelectionOnReset,
  noArrowNavigation,
  isMeant = () => true,
  onSelect,
  onClose,
}: Options<Item>) {
  const firstIndex = shouldRemoveSelectionOnReset ? -1 : 0;
  const [selectedIndex, setSelectedIndex] = useState(firstIndex);
  const count = items?.length ?? 0;
  const isOutOfRange = selectedIndex >= count;

  // The selection stays where it is when the list changes, as long as something is there.
  useDeferredEffect(() => {
    if (isActive) setSelectedIndex(firstIndex);
  }, [isActive, isOutOfRange]);

  const move = useStableCallback((event: KeyboardEvent, step: number) => {
    if (!isForList(event) || !count || !isMeant()) return false;
    event.preventDefault();
    // A held key repeats more often than the list is drawn.
    setSelectedIndex((latest) => (latest + step + count) % count);
    return true;
  });

  /** Who types fast is ahead of the list, and then means the next item that still fits. */
  function selectFirstMeant() {
    // Where the arrow keys choose, Enter is meant for the text as long as they haven't.
    return selectedIndex >= 0 && items?.slice(selectedIndex).some((item) => onSelect(item) !== false);
  }

  const select = useStableCallback((event: KeyboardEvent) => {
    if (!isForList(event) || !isMeant()) return false;
    if (!noArrowNavigation && !selectFirstMeant()) return false;
    event.preventDefault();
    return true;
  });
  const close = useStableCallback(() => onClose());

  useDeferredEffect(() => {
    if (!isActive) return undefined;
    const handlers: KeyHandlers = { onEsc: () => close(), onEnter: (event) => select(event) };
    if (shouldSelectOnTab) handlers.onTab = (event) => select(event);
    if (!noArrowNavigation) {
      handlers[isHorizontal ? 'onLeft' : 'onUp'] = (event) => move(event, -1);
      handlers[isHorizontal ? 'onRight' : 'onDown'] = (event) => move(event, 1);
    }
    return attachKeyHandlers(handlers);
  }, [isActive, isHorizontal, noArrowNavigation, shouldSelectOnTab]);

  return noArrowNavigation ? -1 : selectedIndex;
}

/** With a modifier it is meant for the text or for the browser, and elsewhere for what has the focus. */
function isForList({ target, altKey, ctrlKey, metaKey, shiftKey }: KeyboardEvent) {
  return (target as HTMLElement).isContentEditable && !(altKey || ctrlKey || metaKey || shiftKey);
}
