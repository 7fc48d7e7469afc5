/*
 * Shows a prompt with a row of star buttons and sends the chosen rating to the global actions. The
 * rating and the comment live in local state: a click on a star sets the rating, and a rating
 * under five reveals the text field. Confirming passes both values on together, while confirming
 * without a rating closes the prompt as cancelling does.
 */
import Vexel, { memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import InputText from '../../ui/fields/InputText';
import IconButton from '../../ui/IconButton';
import './RatePhoneCallModal.scss';

type OwnProps = { isOpen: boolean };

/**
 * The length of this list is also the top rating, below which a comment is asked for.
 */
const STARS = [1, 2, 3, 4, 5];

/** Asks for a rating after a call. With less than five stars, the user can describe the problem. */
const RatePhoneCallModal = ({ isOpen }: OwnProps) => {
  const translate = useTranslateFunction();
  // Undefined until a star is chosen, and again after a second click on the chosen star.
  const [rating, setRating] = useState<number>();
  const [comment, setComment] = useState('');

  const close = useStableCallback(() => getActions().closeCallRatingModal());
  const send = useStableCallback(() => {
    // Text typed at three stars stays in the state if the user then changes to five, so it is
    // dropped here, where the field is no longer visible.
    if (rating) getActions().setCallRating({ rating, comment: rating < STARS.length ? comment.trim() : '' });
    else close();
  });

  return (
    <ConfirmPrompt
      isOpen={isOpen}
      className="RatePhoneCallModal"
      title={translate('lng_call_rate_label')}
      confirmLabel={translate('Send')}
      confirmHandler={send}
      onClose={close}
    >
      <div className="stars">
        {STARS.map((star) => {
          // With a rating of 3, stars 1 to 3 are filled, but only star 3 is marked as pressed.
          const isFilled = rating !== undefined && star <= rating;
          return (
            <IconButton
              icon={isFilled ? 'favorite-filled' : 'favorite'}
              size="default"
              className={joinClassNames(isFilled && 'filled')}
              ariaLabel={String(star)}
              isPressed={star === rating}
              onClick={() => setRating(star === rating ? undefined : star)}
            />
          );
        })}
      </div>
      {rating !== undefined && rating < STARS.length && (
        <InputText
          label={translate('lng_call_rate_comment')}
          value={comment}
          onChange={(event) => setComment(event.currentTarget.value)}
        />
      )}
    </ConfirmPrompt>
  );
};

export default memo(RatePhoneCallModal);
