/*
 * Shows who sent a gift link, to whom, for how long and why, and lets an entitled user redeem it.
 * All details come from the state of the tab; the message that held the link serves only to find a
 * sender when the details name none. The one button either applies the code or closes the dialog,
 * depending on whether this user can still use it. Following a link to a person or to the giveaway
 * also closes the dialog, so that the chat is visible.
 */
import logoUrl from '../../../assets/pictures/premium/PremiumLogo.svg';
import Vexel, { memo, useStableCallback, useTranslateFunction, type VexelNode } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChatMessage, selectSender, selectTabRecord } from '../../../global/selectors';
import type { PremiumTabState } from '../../../global/types';
import { PUBLIC_LINK_PREFIX } from '../../../shared/constants';
import { formatFullDateTime } from '../../../shared/formats/dateFormats';
import { renderText } from '../../common/helpers/renderText';
import InviteLinkField from '../../common/InviteLinkField';
import PickerSelectedItem from '../../common/picker/PickerSelectedItem';
import Button from '../../ui/Button';
import Modal from '../../ui/dialogs/Modal';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import Link from '../../ui/Link';
import './GiftCodeModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = {
  modal?: PremiumTabState['giftCodeModal'];
  currentUserId?: string;
  /** The sender of the message from which the dialog was opened. */
  messageSenderId?: string;
};

/** Shows the details of a gift link, and redeems it. */
const GiftCodeModal = ({ isOpen, modal, currentUserId, messageSenderId }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const close = useStableCallback(() => getActions().closeGiftCodeModal());

  const openPeer = useStableCallback((id: string) => {
    getActions().openChat({ id });
    close();
  });

  // The hooks above have already run here, so their number is the same with and without a modal.
  if (!modal) return undefined;

  const { slug, info, isApplying } = modal;
  // The sender of the message replaces fromId only if that is undefined. The original value is
  // still available as info.fromId, which renderReason and openGiveaway use.
  const { fromId = messageSenderId, toId, months, date, usedAt, isFromGiveaway, giveawayMessageId } = info;
  // A link without a recipient is open to everyone, and one with a recipient only to that user. A
  // date of use rules out both.
  const canUse = (!toId || toId === currentUserId) && !usedAt;
  // The dates are in seconds and the formatter gets milliseconds, so 60 becomes 60000.
  const formatDate = (seconds: number) =>
    formatFullDateTime(seconds * 1000, translate.code, true, translate.timeFormat);

  // Without an id there is nobody to open, so the row shows a plain text.
  const renderPeer = (id: string | undefined) =>
    id ? (
      <PickerSelectedItem peerId={id} forceShowSelf fluid clickArg={id} onClick={openPeer} />
    ) : (
      translate('BoostingNoRecipient')
    );

  function renderReason() {
    // A giveaway with a recipient gives BoostingGiveaway, and one without gives
    // BoostingIncompleteGiveaway. For other gifts the recipient makes no difference.
    const key = isFromGiveaway ? (toId ? 'BoostingGiveaway' : 'BoostingIncompleteGiveaway') : 'BoostingYouWereSelected';
    // The link needs both the message and its chat. The check uses info.fromId, because the
    // fallback sender says nothing about where the giveaway was posted. It also makes the two
    // assertions in openGiveaway hold.
    if (!giveawayMessageId || !info.fromId) return translate(key);
    return (
      <Link isPrimary onClick={openGiveaway}>
        {translate(key)}
      </Link>
    );
  }

  function openGiveaway() {
    getActions().focusMessage({ chatId: info.fromId!, messageId: giveawayMessageId! });
    close();
  }

  const rows: [langKey: string, value: VexelNode][] = [
    ['BoostingFrom', renderPeer(fromId)],
    ['BoostingTo', renderPeer(toId)],
    ['BoostingGift', translate('BoostingParlevoxPremiumFor', translate('Months', months, 'i'))],
    ['BoostingReason', renderReason()],
    ['BoostingDate', formatDate(date)],
  ];

  return (
    <Modal
      className="GiftCodeModal"
      isOpen={isOpen}
      isSlim
      title={translate('lng_gift_link_title')}
      hasCloseButton
      onClose={close}
    >
      <img className="logo" src={logoUrl} alt="" draggable={false} />
      <p className="centered">{renderText(translate('lng_gift_link_about'), ['simple_markdown'])}</p>
      <InviteLinkField title="BoostingGiftLink" link={`${PUBLIC_LINK_PREFIX}giftcode/${slug}`} />
      <table>
        {rows.map(([langKey, value]) => (
          <tr key={langKey}>
            <th scope="row">{translate(langKey)}</th>
            <td>{value}</td>
          </tr>
        ))}
      </table>
      <p className="centered">
        {usedAt
          ? translate('BoostingUsedLinkDate', formatDate(usedAt))
          : renderText(translate('BoostingSendLinkToAnyone'), ['simple_markdown'])}
      </p>
      <Button isLoading={isApplying} onClick={canUse ? () => getActions().applyGiftCode({ slug }) : close}>
        {translate(canUse ? 'BoostingUseLink' : 'Close')}
      </Button>
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const modal = selectTabRecord(global).giftCodeModal;
    // The tab stores only the ids of the message, so it is looked up here. If there is no such
    // message, messageSenderId stays undefined and the details must name the sender.
    const message = modal?.message && selectChatMessage(global, modal.message.chatId, modal.message.messageId);
    return {
      modal,
      currentUserId: global.currentUserId,
      messageSenderId: message && selectSender(global, message)?.id,
    };
  })(freezeWhenClosed(GiftCodeModal)),
);
