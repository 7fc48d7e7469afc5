/*
 * Renders the choice of visibility for one privacy topic, followed by links to its exception
 * lists. The topic's texts and screens come from `PRIVACY_TOPICS`, and the current values from the
 * `rules` prop. A choice is dispatched and not kept locally, so the selected option follows the
 * rules that the parent passes down.
 */
import Vexel, { memo, useMemo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { dropFalsy } from '../../../shared/collections';
import type { SettingsScreens } from '../../../shared/enums';
import { getComma } from '../../../shared/formats/comma';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppPrivacyKey, AppPrivacyRules, AppPrivacyVisibility, IconName } from '../../../shared/types';
import DeliberateRadioGroup from '../../ui/choices/DeliberateRadioGroup';
import ListItem from '../../ui/lists/ListItem';
import { PRIVACY_TOPICS } from './privacyTopics';
import { VISIBILITY_LABELS } from './visibilities';

type OwnProps = {
  screen: SettingsScreens;
  /** Undefined until the rules are loaded. */
  rules?: AppPrivacyRules;
  onScreenSelect: (screen: SettingsScreens) => void;
};

/** Lets the user choose who can see or do something, and add exceptions. */
const PrivacySubsection = ({ screen, rules, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  // The assertion requires a screen that is a key of `PRIVACY_TOPICS`. The screens of exception
  // lists are not.
  const { key, question, exceptions } = PRIVACY_TOPICS[screen]!;
  const visibility = rules?.visibility;
  const help = getHelp(key, visibility);

  // The options appear in the order of the keys in `VISIBILITY_LABELS`.
  const options = useMemo(
    () =>
      (Object.keys(VISIBILITY_LABELS) as AppPrivacyVisibility[])
        // People who already have the phone number can't be prevented from using it.
        .filter((value) => key !== 'addByPhone' || value !== 'nobody')
        .map((value) => ({ value, label: translate(VISIBILITY_LABELS[value]!) })),
    [key, translate],
  );
  const choose = useStableCallback((chosen: AppPrivacyVisibility) =>
    getActions().setPrivacyVisibility({ privacyKey: key, visibility: chosen }),
  );

  // The subtitle counts the exceptions, and the click opens the screen where they are edited.
  function renderExceptions(
    icon: IconName,
    title: string,
    list: SettingsScreens,
    userIds: string[],
    chatIds: string[],
  ) {
    return (
      <ListItem icon={icon} multiline onClick={() => onScreenSelect(list)}>
        <span className="title">{translate(title)}</span>
        <span className="subtitle">{describeCount(translate, userIds, chatIds)}</span>
      </ListItem>
    );
  }

  // Until the rules are loaded, the options are disabled and the exceptions are absent. After
  // that, 'everybody' hides the allowed list, because there is nobody left to allow, and 'nobody'
  // hides the denied list for the opposite reason. Other values show both.
  return (
    <>
      <section>
        <h4>{translate(question)}</h4>
        <DeliberateRadioGroup
          name={`visibility-${key}`}
          options={options}
          selected={visibility}
          disabled={!rules}
          onChange={choose}
        />
        {help && <p className="hint">{translate(help)}</p>}
      </section>
      {exceptions && rules && (
        <section>
          <h4>{translate('PrivacyExceptions')}</h4>
          {visibility !== 'everybody' &&
            renderExceptions('add-user', 'AlwaysAllow', exceptions.allowed, rules.allowUserIds, rules.allowChatIds)}
          {visibility !== 'nobody' &&
            renderExceptions('delete-user', 'NeverAllow', exceptions.denied, rules.blockUserIds, rules.blockChatIds)}
        </section>
      )}
    </>
  );
};

/**
 * Most topics have no help text. For 'addByPhone' it depends on the value, and an undefined
 * visibility gets the same text as any value other than 'everybody'.
 */
function getHelp(key: AppPrivacyKey, visibility?: AppPrivacyVisibility) {
  if (key === 'lastSeen') return 'CustomHelp';
  if (key !== 'addByPhone') return undefined;
  return visibility === 'everybody' ? 'PrivacyPhoneInfo' : 'PrivacyPhoneInfo3';
}

/**
 * Zero counts are left out. Two users and no chats give just the text for 2 users, without a
 * comma. With no exceptions at all the joined string is empty, so the invitation to add users is
 * shown instead.
 */
function describeCount(translate: TranslateFunction, userIds: string[], chatIds: string[]) {
  const counts = dropFalsy([
    userIds.length > 0 && translate('Users', userIds.length),
    chatIds.length > 0 && translate('Chats', chatIds.length),
  ]);
  return counts.join(getComma(translate)) || translate('EditAdminAddUsers');
}

export default memo(PrivacySubsection);
