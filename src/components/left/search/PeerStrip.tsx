/*
 * Draws the found chats as a strip of chips that grows while the user scrolls. A click stores the
 * chat in the global search and then restarts the search field.
 */
import Vexel, {
  memo,
  useHorizontalWheelScroll,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../../framework';
import { getActions } from '../../../global';
import PickerSelectedItem from '../../common/picker/PickerSelectedItem';
import { restartLeftSearch } from './searchField';

type OwnProps = { ids: readonly string[] };

const CHIPS_STEP = 20;

/** Chats found by their name. A click on one limits the search to it. */
const PeerStrip = ({ ids }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const [count, setCount] = useState(CHIPS_STEP);
  useHorizontalWheelScroll(ref);

  const handleScroll = useStableCallback(() => {
    const { scrollLeft, scrollWidth, clientWidth } = ref.current!;
    // The next 20 chips are added when less than one width of the strip is left to scroll. With a
    // width of 300 and a content of 2000, that is beyond 1400. In right-to-left languages
    // `scrollLeft` is negative, hence `Math.abs`.
    if (count < ids.length && Math.abs(scrollLeft) + 2 * clientWidth > scrollWidth) setCount(count + CHIPS_STEP);
  });

  return (
    <div ref={ref} className="search-strip no-scrollbar" onScroll={handleScroll}>
      {ids.slice(0, count).map((id) => (
        <PickerSelectedItem key={id} peerId={id} fluid clickArg={id} onClick={searchInChat} />
      ))}
    </div>
  );
};

function searchInChat(id: string) {
  getActions().setGlobalSearchChatId({ id });
  restartLeftSearch();
}

export default memo(PeerStrip);
