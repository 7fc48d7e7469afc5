import { useHistoryLayer } from '../../framework';

/**
 * While this component is mounted, the browser's Back calls `onBack`. If there are several, the newest one is called.
 */
const WayBack = ({ onBack }: { onBack: () => void }) => {
  useHistoryLayer({ isActive: true, onBack });
  return undefined;
};

export default WayBack;
