/*
 * Renders one line of the privacy overview: the name of the setting, its visibility, and a short
 * count of exceptions. A click opens the setting's screen, or explains the need for Premium if the
 * row is locked.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import type { SettingsScreens } from '../../../shared/enums';
import type { AppPrivacyRules } from '../../../shared/types';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import { PRIVACY_TOPICS } from './privacyTopics';
import { VISIBILITY_LABELS } from './visibilities';

type OwnProps = {
  screen: SettingsScreens;
  /** Undefined until the rules are loaded. */
  rules?: AppPrivacyRules;
  /** The setting needs Premium. */
  isLocked: boolean;
  onScreenSelect: (screen: SettingsScreens) => void;
};

/** A row that opens a privacy setting, and shows its current value. */
const PrivacyTopicRow = ({ screen, rules, isLocked, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  const { question } = PRIVACY_TOPICS[screen]!;
  // Undefined until the rules are loaded, which the render below uses to show a placeholder.
  const label = rules && VISIBILITY_LABELS[rules.visibility];

  // A locked row is drawn as disabled but has `allowDisabledClick`, so its click still arrives
  // here and can show the notification.
  const open = useStableCallback(() => {
    if (isLocked) getActions().showNotification({ message: translate('PrivacyVoiceMessagesPremiumOnly') });
    else onScreenSelect(screen);
  });

  return (
    <ListItem
      multiline
      disabled={isLocked}
      allowDisabledClick
      rightElement={
        isLocked ? (
          <span className="row-value">
            <Icon name="lock-badge" />
          </span>
        ) : undefined
      }
      onClick={open}
    >
      <span className="title">{translate(question)}</span>
      <span className="subtitle">
        {/* An empty line keeps the height of the row until the rules are loaded. */}
        {label ? translate(label) : '\u00a0'} {rules && <bdi dir="ltr">{countExceptions(rules)}</bdi>}
      </span>
    </ListItem>
  );
};

/**
 * Denied peers come first with a minus, allowed ones with a plus. Two blocked users, one blocked
 * chat and four allowed users give "(-3,+4)". A zero count stays the number 0 and is filtered out,
 * and with no exceptions the result is empty, without brackets. The text is isolated as
 * left-to-right so that signs and brackets keep their places in right-to-left languages.
 */
function countExceptions({ allowUserIds, allowChatIds, blockUserIds, blockChatIds }: AppPrivacyRules) {
  const blocked = blockUserIds.length + blockChatIds.length;
  const allowed = allowUserIds.length + allowChatIds.length;
  const counts = [blocked && `-${blocked}`, allowed && `+${allowed}`].filter(Boolean);
  return counts.length ? `(${counts.join(',')})` : '';
}

export default memo(PrivacyTopicRow);
