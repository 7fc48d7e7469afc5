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
  /** If only the first items are rendered, the arrow keys stay within them. */
  renderedCount?: number;
  shouldSelectOnTab?: boolean;
  /** At first, no item is selected. */
  shouldRemoveSelectionOnReset?: boolean;
  noArrowNavigation?: boolean;
  /**
   * Returns false if the text has changed since the list was created. The keys then belong to the text, until the list
   * is updated or closed.
   */
  isMeant?: () => boolean;
  /** If this returns false, the key is offered to the next item, and finally to the input. */
  // biome-ignore lint/suspicious/noConfusingVoidType: most handlers return nothing
  onSelect: (item: Item) => boolean | void;
  onClose: () => void;
};

/**
 * Lets the user choose an item with the keyboard, while the caret stays in the message input. Returns the index of the
 * selected item, or −1.
 */
export function useKeyboardNavigation<Item>({
  isActive,
  isHorizontal,
  items,
  renderedCount = Number.POSITIVE_INFINITY,
  shouldSelectOnTab,
  shouldRemoveSelectionOnReset,
  noArrowNavigation,
  isMeant = () => true,
  onSelect,
  onClose,
}: Options<Item>) {
  const firstIndex = shouldRemoveSelectionOnReset ? -1 : 0;
  const [selectedIndex, setSelectedIndex] = useState(firstIndex);
  const count = Math.min(items?.length ?? 0, renderedCount);
  const isOutOfRange = selectedIndex >= count;

  // When the list changes, the selected index stays the same, as long as there is an item.
  useDeferredEffect(() => {
    if (isActive) setSelectedIndex(firstIndex);
  }, [isActive, isOutOfRange]);

  const move = useStableCallback((event: KeyboardEvent, step: number) => {
    if (!isForList(event) || !count || !isMeant()) return false;
    event.preventDefault();
    // A held key can repeat several times before the next render, so the latest index is used.
    setSelectedIndex((latest) => (latest + step + count) % count);
    return true;
  });

  /**
   * Selects the first item that still matches the text, since the user may have typed more after the list was created.
   */
  function selectFirstMeant() {
    // If no item is selected yet, Enter belongs to the text.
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

/**
 * Whether the key belongs to the list. Keys with modifiers belong to the text or the browser, and keys outside of the
 * input to the focused element.
 */
function isForList({ target, altKey, ctrlKey, metaKey, shiftKey }: KeyboardEvent) {
  return (target as HTMLElement).isContentEditable && !(altKey || ctrlKey || metaKey || shiftKey);
}
