export { handleGroupCallAnswer } from './connection';
export { getGroupCallStreams, isGroupCallStarted, isGroupCallStreamEnabled, setParticipantGain } from './engine';
export { closePresentationConnection, startGroupCallPresentation, toggleGroupCallStream } from './ownStreams';
export { handleGroupCallParticipants } from './participants';
export { leaveGroupCallConnection, startGroupCallConnection } from './start';
