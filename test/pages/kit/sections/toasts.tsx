/*
 * Shows two notifications at once, a short one and one with a title, a long text and an action.
 * Both have a long duration and ignore being dismissed, so that they stay to be looked at.
 */
import Notification from '../../../../src/components/ui/Notification';
import Vexel from '../../../../src/framework';
import type { KitSection } from '../section';

const ignore = () => undefined;

export default {
  title: 'Toasts',
  overlays: {
    Stacked: () => (
      <>
        <Notification duration={60_000} message="Link copied to the clipboard." onDismiss={ignore} />
        <Notification
          duration={60_000}
          title="Message deleted"
          message="It is gone for everybody in this chat, also for those who were offline."
          action={{ action: 'saveSession', payload: {} }}
          actionText="Undo"
          onDismiss={ignore}
        />
      </>
    ),
  },
} satisfies KitSection;
