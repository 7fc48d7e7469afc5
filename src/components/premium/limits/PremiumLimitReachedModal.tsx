/*
 * Tells the user which limit was reached, and offers Premium if that would help. The state of the
 * tab names the limit, and the app config supplies its free and Premium values. Whether the user
 * has Premium or can buy it then decides between two forms: a comparison with an upgrade button,
 * or the user's own limit with a plain OK.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsCurrentUserPremium, selectIsPremiumPurchaseBlocked, selectTabRecord } from '../../../global/selectors';
import { type LimitName, MAX_UPLOAD_FILEPART_SIZE } from '../../../shared/constants';
import { formatLocalizedFileSize } from '../../../shared/formats/numberFormats';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { IconName } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import Icon from '../../ui/Icon';
import PremiumLimitsCompare from './PremiumLimitsCompare';
import './PremiumLimitReachedModal.scss';

type OwnProps = { isOpen: boolean };

type StateProps = {
  limit?: LimitName;
  defaultValue?: number;
  premiumValue?: number;
  canBuyPremium: boolean;
  isPremium: boolean;
};

/**
 * The icon and the language key of each limit. There are variants of
 * the text for users with Premium, and for those who can't buy it.
 */
const LOOKS: Partial<Record<LimitName, { langKey: string; icon: IconName }>> = {
  dialogFiltersChats: { langKey: 'LimitReachedChatInFolders', icon: 'chat-badge' },
  uploadMaxFileparts: { langKey: 'LimitReachedFileSize', icon: 'file-badge' },
  dialogFilters: { langKey: 'LimitReachedFolders', icon: 'folder-badge' },
  dialogFolderPinned: { langKey: 'LimitReachedPinDialogs', icon: 'pin-badge' },
  channelsPublic: { langKey: 'LimitReachedPublicLinks', icon: 'link-badge' },
  channels: { langKey: 'LimitReachedCommunities', icon: 'chats-badge' },
  chatlistInvites: { langKey: 'LimitReachedFolderLinks', icon: 'link-badge' },
  chatlistJoined: { langKey: 'LimitReachedSharedFolders', icon: 'folder-badge' },
};

/** File sizes are shown in round gigabytes, although the exact limits differ a little. */
const FILE_SIZES_IN_GB: Record<number, string> = { 4000: '2', 8000: '4' };

const PremiumLimitReachedModal = ({
  isOpen,
  limit,
  defaultValue,
  premiumValue,
  canBuyPremium,
  isPremium,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const look = limit && LOOKS[limit];
  // This one flag selects the body, the button, its action and the variant of the text, so they
  // can't contradict each other.
  const shouldCompare = canBuyPremium && !isPremium;

  const freeText = formatLimit(translate, limit, defaultValue);
  const premiumText = formatLimit(translate, limit, premiumValue);
  // Only the form without a comparison shows this value. A free user who can't buy Premium sees
  // the free limit.
  const ownText = isPremium ? premiumText : freeText;

  // For dialogFilters with limits of 10 and 20, a user with Premium gets
  // LimitReachedFoldersPremium with 20, and one who can't buy it gets LimitReachedFoldersLocked
  // with 10. Where there is a comparison, the key has no suffix and the text takes both values.
  function describe(langKey: string) {
    if (!shouldCompare) return translate(`${langKey}${isPremium ? 'Premium' : 'Locked'}`, ownText);
    // The text for public links has a place for the Premium value only, so it gets a single value
    // instead of the pair.
    return translate(langKey, limit === 'channelsPublic' ? premiumText : [freeText, premiumText]);
  }

  const close = () => getActions().closeLimitReachedModal();
  // Closes this dialog before opening the other, so the two are not stacked.
  function increase() {
    close();
    getActions().openPremiumModal();
  }

  return (
    <ConfirmPrompt
      className="PremiumLimitReachedModal"
      isOpen={isOpen && Boolean(look)}
      title={translate('LimitReached')}
      confirmLabel={
        shouldCompare ? (
          <>
            {translate('IncreaseLimit')} <Icon name="double-badge" />
          </>
        ) : (
          translate('OK')
        )
      }
      isOnlyConfirm={!shouldCompare}
      confirmHandler={shouldCompare ? increase : close}
      onClose={close}
    >
      {look && (
        <>
          {shouldCompare ? (
            <PremiumLimitsCompare leftValue={freeText} rightValue={premiumText} floatingBadgeIcon={look.icon} />
          ) : (
            <div className="reached-limit">
              <Icon name={look.icon} />
              {ownText}
            </div>
          )}
          <p>{renderText(describe(look.langKey), ['simple_markdown', 'br'])}</p>
        </>
      )}
    </ConfirmPrompt>
  );
};

/**
 * Most limits are plain counts. The one for uploads is a number of file parts, so it has to become
 * a size: 4000 is found in the table and shown as 2 GB, while a value that is not in the table,
 * such as 6000, is multiplied by the size of a part and formatted.
 */
function formatLimit(translate: TranslateFunction, limit?: LimitName, value?: number) {
  // Without a limit or a config there is no value, and the text is empty rather than "undefined".
  if (value === undefined) return '';
  if (limit !== 'uploadMaxFileparts') return String(value);
  return FILE_SIZES_IN_GB[value]
    ? translate('FileSize.GB', FILE_SIZES_IN_GB[value])
    : formatLocalizedFileSize(translate, value * MAX_UPLOAD_FILEPART_SIZE);
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const limit = selectTabRecord(global).limitReachedModal?.limit;
    // The value is a pair, with the free limit first and the Premium limit second.
    const values = limit && global.appConfig?.limits[limit];
    return {
      limit,
      defaultValue: values?.[0],
      premiumValue: values?.[1],
      canBuyPremium: !selectIsPremiumPurchaseBlocked(global),
      isPremium: selectIsCurrentUserPremium(global),
    };
  })(PremiumLimitReachedModal),
);
