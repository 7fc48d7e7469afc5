/*
 * Shows the delivery marks of messages, crowds of avatars in all listed sizes, and the notice for
 * an empty search. The marks appear side by side and once more as a single one that a button moves
 * through the same list, so its changes can be watched.
 */
import AvatarList from '../../../../src/components/common/avatar/AvatarList';
import MessageOutgoingStatus, { type OutgoingStatus } from '../../../../src/components/common/MessageOutgoingStatus';
import NothingFound from '../../../../src/components/common/NothingFound';
import Button from '../../../../src/components/ui/Button';
import Vexel, { useState } from '../../../../src/framework';
import { people } from '../people';
import type { KitSection } from '../section';

const STATUSES: OutgoingStatus[] = ['failed', 'pending', 'succeeded', 'read'];
/**
 * `as const` keeps the literal names, which would otherwise widen to `string`.
 */
const AVATAR_SIZES = ['micro', 'mini', 'tiny', 'small', 'small-mobile', 'medium', 'large', 'jumbo'] as const;

export default {
  title: 'Statuses and crowds',
  examples: {
    'Where a message is': () => {
      // An index into `STATUSES`. It starts at 'pending' and goes on to 'succeeded' and 'read';
      // then (3 + 1) % 4 = 0 leads to 'failed'.
      const [step, setStep] = useState(1);
      return (
        <div className="row">
          {STATUSES.map((status) => (
            <MessageOutgoingStatus status={status} />
          ))}
          <MessageOutgoingStatus status={STATUSES[step]} />
          <Button fluid size="tiny" onClick={() => setStep((current) => (current + 1) % STATUSES.length)}>
            Next
          </Button>
        </div>
      );
    },
    'Several people': () => (
      <>
        {AVATAR_SIZES.map((size) => (
          <p>
            <AvatarList peers={[people.ada, people.grace, people.arabic, people.channel]} size={size} />
          </p>
        ))}
        <AvatarList peers={[people.ada]} size="mini" />
      </>
    ),
    'Nothing found': () => (
      <div className="column">
        <NothingFound />
        <NothingFound text="No Results" description="ChatList.Search.NoResultsDescription" />
      </div>
    ),
  },
} satisfies KitSection;
