/*
 * Renders the stealth mode dialog from global state and turns clicks into actions, so the outcome
 * of an activation comes back as new props. Premium users get a button that activates the mode, or
 * counts down while the cooldown lasts. Other users get a button that leads to the premium offer.
 * Once `activeUntil` lies in the future, an effect shows a toast and closes the dialog.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useRerender,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsCurrentUserPremium, selectTabRecord } from '../../../global/selectors';
import { serverNowSeconds } from '../../../shared/serverTime';
import Button from '../../ui/Button';
import CountdownText from '../../ui/counters/CountdownText';
import Modal from '../../ui/dialogs/Modal';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import ListItem from '../../ui/lists/ListItem';
import './StealthModal.scss';

type StateProps = {
  isOpen: boolean;
  isPremium: boolean;
  isComing: boolean;
  /**
   * Both times are in seconds of server time. A missing one becomes 0 in the component and so
   * counts as past.
   */
  activeUntil?: number;
  cooldownUntil?: number;
};

/**
 * Pairs of an icon and a text key. The key is used twice: `HideNextViews` is the title, and
 * `HideNextViewsDescription` the subtitle.
 */
const FEATURES = [
  ['stealth-past', 'HideRecentViews'],
  ['stealth-future', 'HideNextViews'],
] as const;

/** Lets premium users view stories without the authors seeing it. */
const StealthModal = ({ isOpen, isPremium, isComing, activeUntil = 0, cooldownUntil = 0 }: StateProps) => {
  const translate = useTranslateFunction();
  const rerender = useRerender();
  // This is computed only while rendering, and time passing doesn't render anything. The countdown
  // therefore calls `rerender` at its end, or the button would stay disabled. With `cooldownUntil`
  // at 500, it is disabled at 499 and enabled at 500.
  const isCoolingDown = cooldownUntil > serverNowSeconds();

  const close = useStableCallback(() => getActions().toggleStealthModal({ isOpen: false }));

  // The toast waits for the new state, because the server may
  // refuse. Otherwise the user would believe they are invisible.
  useDeferredEffect(() => {
    // This also applies if the dialog is opened while the mode is still active: it closes again,
    // and the toast reminds the user.
    if (!isOpen || activeUntil <= serverNowSeconds()) return;
    getActions().showNotification({ title: translate('StealthModeOn'), message: translate('StealthModeOnHint') });
    close();
  }, [isOpen, activeUntil]);

  return (
    <Modal className="StealthModal" isOpen={isOpen} isSlim onClose={close}>
      <IconButton icon="close" className="close-button" ariaLabel={translate('Close')} onClick={close} />
      <div className="stealth-icon">
        <Icon name="eye-closed-outline" />
      </div>
      <h2>{translate('StealthMode')}</h2>
      <p>{translate(isPremium ? 'StealthModeHint' : 'StealthModePremiumHint')}</p>
      {FEATURES.map(([icon, langKey]) => (
        <ListItem key={langKey} icon={icon} isStatic inactive multiline>
          <span className="title">{translate(langKey)}</span>
          <span className="subtitle">{translate(`${langKey}Description`)}</span>
        </ListItem>
      ))}
      {isPremium ? (
        <Button disabled={isCoolingDown} isLoading={isComing} onClick={() => getActions().activateStealthMode()}>
          {isCoolingDown ? (
            <CountdownText langKey="AvailableIn" endsAt={cooldownUntil} onEnd={rerender} />
          ) : (
            translate('EnableStealthMode')
          )}
        </Button>
      ) : (
        <Button
          isShiny
          withPremiumGradient
          onClick={() => getActions().openPremiumModal({ initialSection: 'stories' })}
        >
          {translate('UnlockStealthMode')}
        </Button>
      )}
    </Modal>
  );
};

export default memo(
  withGlobal((global): StateProps => {
    const { activeUntil, cooldownUntil } = global.stories.stealthMode;
    const { isStealthModalOpen, isStealthModeComing } = selectTabRecord(global).storyViewer;
    return {
      isOpen: Boolean(isStealthModalOpen),
      isComing: Boolean(isStealthModeComing),
      isPremium: selectIsCurrentUserPremium(global),
      activeUntil,
      cooldownUntil,
    };
  })(StealthModal),
);
