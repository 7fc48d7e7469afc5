/*
 * Renders one emoji as a button, as text if native emoji are available and as a picture otherwise.
 * A press of the main mouse button and the key handler both end in choose, which reports the
 * character and the id.
 */
import Vexel, { HAS_NATIVE_EMOJI, memo, PointerButton, useStableCallback } from '../../../../framework';
import { joinClassNames } from '../../../../shared/classNames';
import type { Emoji } from '../../../../text/emoji/emojiData';
import { renderEmojiPicture } from '../../../ui/helpers/emojiPictures';
import { makePressKeyHandler } from '../../../ui/helpers/pressKey';
import './EmojiButton.scss';

type OwnProps = {
  emoji: Emoji;
  /** The arrow keys have selected this emoji in the list around it. */
  isFocused?: boolean;
  onClick: (native: string, id: string) => void;
};

/**
 * Without isFocused this is a plain button. With true or false it gets the role of an option, so
 * false and undefined aren't interchangeable.
 */
const EmojiButton = ({ emoji: { id, native, image }, isFocused, onClick }: OwnProps) => {
  const choose = useStableCallback(() => onClick(native, id));

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    // Keeps the caret in the input, where the emoji will be inserted.
    event.preventDefault();
    // The choice is made on mouse down, as there is no click handler. For other mouse buttons only
    // the default action is prevented.
    if (event.button === PointerButton.Main) choose();
  });

  return (
    <button
      type="button"
      className={joinClassNames('EmojiButton', isFocused && 'focused')}
      title={`:${id}:`}
      {...(isFocused !== undefined && { role: 'option', 'aria-selected': isFocused })}
      tabIndex={-1}
      onMouseDown={handleMouseDown}
      onKeyDown={makePressKeyHandler(choose)}
    >
      {HAS_NATIVE_EMOJI ? native : renderEmojiPicture(native, `./img-apple-64/${image}.png`, 'emoji')}
    </button>
  );
};

export default memo(EmojiButton);
