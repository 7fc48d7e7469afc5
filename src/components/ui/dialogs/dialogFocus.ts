import { HAS_COARSE_POINTER } from '../../../framework';

/** Moves the focus into a dialog, unless something in there has it already, and back to where it was at the end. */
export function holdFocus(dialog: HTMLElement) {
  const opener = document.activeElement as HTMLElement | null;
  if (!dialog.contains(opener)) dialog.focus({ preventScroll: true });

  return () => {
    // On a touch screen the keyboard would come up again.
    if (HAS_COARSE_POINTER || !opener?.isConnected || dialog.contains(opener)) return;
    if (dialog.contains(document.activeElement) || document.activeElement === document.body) {
      opener.focus({ preventScroll: true });
    }
  };
}
