/*
 * Shows profiles in the kit, one example for each kind of person or chat. Every example is a
 * component made by `makeProfile`, which puts the profile's main part above its further details
 * and gives both the same id.
 */
import DeleteMemberModal from '../../../../src/components/common/DeleteMemberModal';
import ChatExtra from '../../../../src/components/common/profile/ChatExtra';
import ProfileInfo from '../../../../src/components/common/profile/ProfileInfo';
import Vexel from '../../../../src/framework';
import { people } from '../people';
import type { KitSection } from '../section';

/**
 * Returns a component, so nothing renders before the kit uses it. `forceShowSelf` must reach both
 * parts: it is all that tells 'One’s own' from 'Saved messages', which share an id.
 */
const makeProfile = (userId: string, forceShowSelf?: boolean) => () => (
  <div className="column">
    <ProfileInfo userId={userId} forceShowSelf={forceShowSelf} canPlayVideo />
    <ChatExtra chatOrUserId={userId} forceShowSelf={forceShowSelf} />
  </div>
);

export default {
  title: 'Profiles',
  examples: {
    'With three photos': makeProfile(people.ada.id),
    'A long name with every badge': makeProfile(people.long.id),
    'Without a photo': makeProfile(people.arabic.id),
    'One’s own': makeProfile(people.self.id, true),
    'Saved messages': makeProfile(people.self.id),
    'A deleted account': makeProfile(people.deleted.id),
    'A channel': makeProfile(people.channel.id),
    'A group': makeProfile(people.group.id),
    'With a photo of one’s choice': makeProfile(people.grace.id),
    'A topic': makeProfile(people.forum.id),
  },
  overlays: {
    'Remove a member': () => <DeleteMemberModal isOpen userId={people.long.id} onClose={() => undefined} />,
  },
} satisfies KitSection;
