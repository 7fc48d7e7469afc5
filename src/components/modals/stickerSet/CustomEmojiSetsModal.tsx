/*
 * Shows a card for each sticker set whose id is in the tab state. The ids arrive through
 * `withGlobal`, and all cards share one intersection pool that has the scrolling list as its root.
 * Closing goes through a global action.
 */
import Vexel, {
  memo,
  useIntersectionPool,
  usePersistentRef,
  usePreviousWhileEmpty,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import StickerSetCard from '../../common/symbols/sets/StickerSetCard';
import Modal from '../../ui/dialogs/Modal';
import './CustomEmojiSetsModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = { setIds?: readonly string[] };

/** Lists the sets of the custom emoji in a message. */
const CustomEmojiSetsModal = ({ isOpen, setIds }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const rootRef = usePersistentRef<HTMLDivElement>();
  // The pool is disabled while the dialog is closed, so that no cards are watched then.
  const { observe } = useIntersectionPool({ rootRef, isDisabled: !isOpen });
  // Once the ids are gone from the tab state, the previous ones are still used, so the list does
  // not go blank while the dialog closes.
  const shownIds = usePreviousWhileEmpty(setIds);

  return (
    <Modal
      className="CustomEmojiSetsModal"
      isOpen={isOpen}
      isSlim
      hasCloseButton
      title={translate('lng_custom_emoji_used_sets')}
      onClose={() => getActions().closeCustomEmojiSets()}
    >
      <div ref={rootRef} className="sets custom-scroll">
        {shownIds?.map((id) => (
          <StickerSetCard key={id} setId={id} observe={observe} />
        ))}
      </div>
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ setIds: selectTabRecord(global).openedCustomEmojiSetIds }))(
    CustomEmojiSetsModal,
  ),
);
