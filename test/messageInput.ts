/** The properties that the composer gives to the message input. */
export const MESSAGE_INPUT_PROPS = {
  id: 'wrapper',
  chatId: '1',
  threadId: -1,
  customEmojiPrefix: 'composer',
  placeholder: 'Message',
  isReady: true,
  isActive: true,
  canSendPlainText: true,
  canAutoFocus: true,
};
