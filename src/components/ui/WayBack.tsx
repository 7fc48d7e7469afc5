import { useHistoryLayer } from '../../framework';

/** A step that the browser's Back undoes while this is there, the newest one first. */
const WayBack = ({ onBack }: { onBack: () => void }) => {
  useHistoryLayer({ isActive: true, onBack });
  return undefined;
};

export default WayBack;
