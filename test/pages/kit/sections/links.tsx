/*
 * Shows fields with an invite link that can be shared, revoked or is disabled, and an overlay with
 * the menu of such a field open. The overlay draws nothing itself but presses a button among the
 * examples, so it works only while those are on the page.
 */
import InviteLinkField from '../../../../src/components/common/InviteLinkField';
import Vexel, { useDeferredEffect } from '../../../../src/framework';
import type { KitSection } from '../section';

const ignore = () => undefined;
const LINK = 'https://vx.example/+bookclub';

export default {
  title: 'Links to give away',
  examples: {
    'To copy, to revoke, switched off': () => (
      <div className="column">
        <InviteLinkField link={LINK} withShare />
        <InviteLinkField link={`${LINK}-that-meets-every-other-thursday-in-the-harbour`} onRevoke={ignore} />
        <InviteLinkField link={LINK} title="BoostingGiftLink" isDisabled />
      </div>
    ),
  },
  overlays: {
    Menu: () => {
      // Waits until after rendering, then presses the first menu button in the whole document. The
      // event must bubble to reach handlers that are attached further up.
      useDeferredEffect(() => {
        document
          .querySelector('.DropdownMenu .Button')!
          .dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
      }, []);
      return undefined;
    },
  },
} satisfies KitSection;
