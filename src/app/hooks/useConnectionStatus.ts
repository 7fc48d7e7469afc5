/*
 * Derives from the network, the connection state and the sync flag which status to show, where and
 * in which words. Only the browser's online flag is kept as state here; the rest comes from the
 * caller and is worked out again on each render.
 */
import { useMountEffect, useState } from '../../framework';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppConnectionState } from '../../shared/types';

export enum ConnectionStatus {
  waitingForNetwork = 0,
  syncing = 1,
  online = 2,
}

/**
 * The place where the connection status is shown: the header
 * of the open chat, the search field, or above the chat list.
 */
export type ConnectionStatusPosition = 'none' | 'middleHeader' | 'minimized' | 'overlay';

export function useConnectionStatus(
  translate: TranslateFunction,
  connectionState: AppConnectionState | undefined,
  isSyncing: boolean,
  isMessageListOpen: boolean,
  isMinimized: boolean,
  isHidden = false,
) {
  const isNetworkThere = useIsNetworkThere();
  const connectionStatus = getStatus();
  // Must come after `connectionStatus`, which `getPosition` reads. In the reverse order, that
  // constant would be read before its initialization and throw.
  const connectionStatusPosition = getPosition();

  function getStatus() {
    // Waiting outranks syncing. An undefined connection state doesn't count as waiting.
    if (!isNetworkThere || connectionState === 'connectionStateConnecting') return ConnectionStatus.waitingForNetwork;
    return isSyncing ? ConnectionStatus.syncing : ConnectionStatus.online;
  }

  function getPosition(): ConnectionStatusPosition {
    // Hiding affects only the position: the status and its text are still returned.
    if (connectionStatus === ConnectionStatus.online || isHidden) return 'none';
    if (isMessageListOpen) return 'middleHeader';
    return isMinimized ? 'minimized' : 'overlay';
  }

  function getText() {
    if (connectionStatus === ConnectionStatus.online) return undefined;
    const text = translate(connectionStatus === ConnectionStatus.waitingForNetwork ? 'WaitingForNetwork' : 'Updating');
    return connectionStatusPosition === 'middleHeader' ? text.toLowerCase() : text;
  }

  return { connectionStatus, connectionStatusPosition, connectionStatusText: getText() };
}

function useIsNetworkThere() {
  const [isThere, setIsThere] = useState(window.navigator.onLine);

  useMountEffect(() => {
    // Reads the flag instead of the event type, so one function serves both events and can be
    // removed by the same reference.
    const update = () => setIsThere(window.navigator.onLine);
    window.addEventListener('online', update);
    window.addEventListener('offline', update);
    return () => {
      window.removeEventListener('online', update);
      window.removeEventListener('offline', update);
    };
  });

  return isThere;
}
