export type AppDiscardReason = 'missed' | 'busy' | 'hangup' | 'disconnect';
