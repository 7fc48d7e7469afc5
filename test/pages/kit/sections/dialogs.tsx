/*
 * Shows prompts and dialogs, once with a button that opens one and otherwise as overlays that are
 * open from the start. The overlays pass a constant `isOpen` and a handler that does nothing, so
 * they stay open however they are clicked. Only the example with the button keeps state.
 */
import Button from '../../../../src/components/ui/Button';
import ConfirmPrompt from '../../../../src/components/ui/dialogs/ConfirmPrompt';
import Modal from '../../../../src/components/ui/dialogs/Modal';
import Vexel, { useState } from '../../../../src/framework';
import type { KitSection } from '../section';

const ignore = () => undefined;
/**
 * Forty copies of a 66-character sentence make 2640 characters, enough to test a dialog whose text
 * is higher than a small screen.
 */
const LONG_TEXT = 'Every device that has the key can read the messages of this chat. '.repeat(40);

export default {
  title: 'Dialogs',
  examples: {
    'Opens and closes': () => {
      // The prompt stays rendered and only its `isOpen` changes, so that both opening and closing
      // can be seen. Confirming and dismissing must each set it to false, since the prompt is told
      // by its parent whether it is open.
      const [isOpen, setIsOpen] = useState(false);
      return (
        <div className="row">
          <Button fluid onClick={() => setIsOpen(true)}>
            Open
          </Button>
          <ConfirmPrompt
            isOpen={isOpen}
            text="Are you sure?"
            confirmHandler={() => setIsOpen(false)}
            onClose={() => setIsOpen(false)}
          />
        </div>
      );
    },
  },
  overlays: {
    // JSX does not process escapes in attributes, so the `\n` in the text reaches the component as
    // a backslash and an n.
    Confirm: () => (
      <ConfirmPrompt
        isOpen
        title="Delete chat"
        text="Are you sure you want to delete the chat with Ada?\nThis cannot be undone."
        confirmLabel="Delete for me and Ada"
        confirmIsDestructive
        confirmHandler={ignore}
        onClose={ignore}
      />
    ),
    // The label is too long to sit beside a second button, which is the case that
    // `areButtonsInColumn` is for.
    Column: () => (
      <ConfirmPrompt
        isOpen
        title="Leave the group"
        text="You are its only admin."
        confirmLabel="Leave and delete the group for everybody"
        areButtonsInColumn
        confirmHandler={ignore}
        onClose={ignore}
      />
    ),
    // The text is passed as children and not as a `text` prop, which is how `Modal` differs from
    // the prompts above.
    Dialog: () => (
      <Modal isOpen title="Encryption key" hasCloseButton onClose={ignore}>
        {LONG_TEXT}
      </Modal>
    ),
    // Combines the slim form with a title that cannot fit beside the close button, so both limits
    // are tested together.
    Slim: () => (
      <Modal
        isOpen
        isSlim
        title="A title that has far more words than fit into one line"
        hasCloseButton
        onClose={ignore}
      >
        <p>Some words.</p>
        <Button>Go on</Button>
      </Modal>
    ),
    'Dark above a story': () => (
      <ConfirmPrompt
        isOpen
        className="component-theme-dark"
        title="Delete story"
        text="Nobody will see it any more."
        confirmLabel="Delete"
        confirmIsDestructive
        confirmHandler={ignore}
        onClose={ignore}
      />
    ),
  },
} satisfies KitSection;
