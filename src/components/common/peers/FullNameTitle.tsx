/*
 * Turns a user or chat into a heading with its name, followed by badges. Saved messages leave
 * early with a fixed title and none of the badges. The verified and fake marks follow the data of
 * the peer unless a prop hides them. The emoji status and the premium star exclude each other and
 * share one click handler.
 */
import Vexel, { memo, type ObserveFn, useMemo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getSenderTitle, isPeerChat } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import { EMOJI_STATUS_LOOP_LIMIT } from '../../../shared/constants';
import type { AppPeer } from '../../../shared/types';
import CustomEmojiView from '../customEmoji/CustomEmojiView';
import { copyText } from '../helpers/copyText';
import { makePressable } from '../helpers/makePressable';
import { renderText } from '../helpers/renderText';
import FakeIcon from './FakeIcon';
import PremiumIcon from './PremiumIcon';
import VerifiedIcon from './VerifiedIcon';
import './FullNameTitle.scss';

type OwnProps = {
  peer: AppPeer;
  className?: string;
  noVerified?: boolean;
  noFake?: boolean;
  /** Shows the emoji status, or the premium star if there is none. */
  withEmojiStatus?: boolean;
  /** In px. */
  emojiStatusSize?: number;
  /**
   * Replaces the name by a fixed title. The badges and the click that copies are dropped with it.
   */
  isSavedMessages?: boolean;
  noLoopLimit?: boolean;
  /** A click copies the name. */
  canCopyTitle?: boolean;
  onEmojiStatusClick?: () => void;
  /**
   * Only handed to the emoji status, to decide when it loads.
   */
  observeIntersection?: ObserveFn;
};

/** The name of a peer with the badges that the server has given to it. */
const FullNameTitle = ({
  peer,
  className,
  noVerified,
  noFake,
  withEmojiStatus,
  emojiStatusSize,
  isSavedMessages,
  noLoopLimit,
  canCopyTitle,
  onEmojiStatusClick,
  observeIntersection,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const name = getSenderTitle(translate, peer);
  // Depends on the text alone, so a new `peer` object with the same name doesn't render the text
  // again.
  const content = useMemo(() => (name ? renderText(name) : undefined), [name]);

  const copyName = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    // Without a name the event is left alone and still reaches the parents.
    if (!name) return;

    // A parent may be pressable too, and would otherwise react to the same press.
    event.stopPropagation();
    event.preventDefault();
    copyText(name, translate(isPeerChat(peer) ? 'Chat name was copied' : 'User name was copied'));
  });

  const rootClassName = joinClassNames('title FullNameTitle', className);
  // Leaves only after the hooks above, so that they run in the same order whatever the value of
  // `isSavedMessages`.
  if (isSavedMessages) {
    return (
      <div className={rootClassName}>
        <h3>{translate('SavedMessages')}</h3>
      </div>
    );
  }

  const { fakeType, emojiStatus } = peer;
  // Limited to users, so a chat without an emoji status gets no star.
  const isPremium = !isPeerChat(peer) && peer.isPremium;

  return (
    <div className={rootClassName}>
      <h3 className="fullName FullNameTitle__name" dir="auto">
        {canCopyTitle ? (
          <span className="can-copy" {...makePressable(copyName)}>
            {content}
          </span>
        ) : (
          content
        )}
      </h3>
      {peer.isVerified && !noVerified && <VerifiedIcon />}
      {fakeType && !noFake && <FakeIcon fakeType={fakeType} />}
      {withEmojiStatus && emojiStatus && (
        <span
          className="emoji-status"
          style={emojiStatusSize ? `--custom-emoji-size: ${emojiStatusSize}px` : undefined}
          {...makePressable(onEmojiStatusClick)}
        >
          <CustomEmojiView
            documentId={emojiStatus.documentId}
            size={emojiStatusSize}
            loopLimit={noLoopLimit ? undefined : EMOJI_STATUS_LOOP_LIMIT}
            observeIntersectionForLoading={observeIntersection}
          />
        </span>
      )}
      {withEmojiStatus && !emojiStatus && isPremium && <PremiumIcon onClick={onEmojiStatusClick} />}
    </div>
  );
};

export default memo(FullNameTitle);
