/*
 * Shows the form for an invite link, which creates a new link or edits the one that the management
 * state holds when the form is mounted. The link is turned into a draft, the fields write their
 * changes into that draft, and saving compares it with the link or sends it as a whole. Going back
 * to the list is handed to the save action as a callback, so the form stays open while the request
 * runs. When the screen becomes inactive it clears the edited link in the global state, so whoever
 * opens the form has to set that link first.
 */
import { lateComponent } from '../../../app/lateComponent';
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsSavingManagement, selectManagement } from '../../../global/selectors';
import { ManagementScreens } from '../../../shared/enums';
import { formatNumericDate, formatTime } from '../../../shared/formats/dateFormats';
import type { AppInviteLink } from '../../../shared/types';
import Button from '../../ui/Button';
import Checkbox from '../../ui/choices/Checkbox';
import RadioGroup from '../../ui/choices/RadioGroup';
import InputText from '../../ui/fields/InputText';
import { showPlainDigits } from '../../ui/fields/plainDigits';
import SaveButton from '../../ui/SaveButton';
import type { ManagementScreenProps } from '../screens';
import {
  type ExpireOption,
  getLinkChanges,
  getLinkSettings,
  type LinkDraft,
  makeLinkDraft,
  parseUsageLimit,
  type UsageOption,
} from './linkDraft';
import './InviteLinkEditor.scss';

const CalendarModal = lateComponent('calendar', 'CalendarModal');

/**
 * Without editingInvite the form creates a new link.
 */
type StateProps = { editingInvite?: AppInviteLink; isSaving: boolean };

const InviteLinkEditor = ({
  chatId,
  isActive,
  onScreenSelect,
  editingInvite,
  isSaving,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const { setEditingExportedInvite, editExportedChatInvite, exportChatInvite } = getActions();
  // The link is kept in a local state, because the global one is cleared when the screen closes.
  const [invite] = useState(editingInvite);
  // The link fills the draft once. Later updates of the global state do not overwrite what the
  // user has entered.
  const [draft, setDraft] = useState(makeLinkDraft(invite));
  // Merges into the latest draft, not the rendered one, so that two changes before the next render
  // are both kept.
  const change = (changes: Partial<LinkDraft>) => setDraft((current) => ({ ...current, ...changes }));
  // Hidden settings stay in the draft. Turning on approval hides the limit of uses, for example,
  // and turning it off again shows the same limit as before.
  const { isRequestNeeded, title, expireOption, expiresAt, usageOption, usageLimit } = draft;
  // Holds the raw text while the limit is being typed. Undefined means that the field shows the
  // number from the draft.
  const [typedLimit, setTypedLimit] = useState<string>();

  const [isCalendarOpen, openCalendar, closeCalendar] = useBooleanState();

  // The effect does nothing when the screen becomes active; it only returns a cleanup. That
  // cleanup runs when the screen becomes inactive or is removed, and calling the action without an
  // invite clears the edited link.
  useDeferredEffect(() => (isActive ? () => setEditingExportedInvite({ chatId }) : undefined), [isActive, chatId]);

  // This also runs as onSaved, when the user may already have left the screen. Without the check a
  // late answer would pull them back to the list.
  const goBack = useStableCallback(() => {
    if (isActive) onScreenSelect(ManagementScreens.Invites);
  });
  const save = useStableCallback(() => {
    // A new link has nothing to be compared with, so all settings from the draft are sent.
    if (!invite) {
      exportChatInvite({ chatId, ...getLinkSettings(draft), onSaved: goBack });
      return;
    }
    // Only the differences are sent. If there are none, no request is made and no answer will
    // come, so the form has to go back by itself.
    const changes = getLinkChanges(invite, draft);
    if (Object.keys(changes).length) editExportedChatInvite({ chatId, link: invite.link, ...changes, onSaved: goBack });
    else goBack();
  });

  // While saving, the fields are inert, so the draft cannot be changed by the user between the
  // request and its answer. The save button stands outside this block and shows the progress.
  return (
    <div className="InviteLinkEditor with-floating-button">
      <div className="custom-scroll" inert={isSaving}>
        <section>
          <Checkbox
            label={translate('ApproveNewMembers')}
            subLabel={translate('ApproveNewMembersDescription')}
            checked={isRequestNeeded}
            onCheck={(isChecked) => change({ isRequestNeeded: isChecked })}
          />
        </section>
        <section>
          <InputText
            placeholder={translate('LinkNameHint')}
            value={title}
            autoComplete="off"
            onInput={({ currentTarget }) => change({ title: currentTarget.value })}
          />
          <p className="hint">{translate('LinkNameHelp')}</p>
        </section>
        <section>
          <h4>{translate('LimitByPeriod')}</h4>
          <RadioGroup<ExpireOption>
            name="expireOptions"
            options={[
              { value: 'hour', label: translate('Hours', 1) },
              { value: 'day', label: translate('Days', 1) },
              { value: 'week', label: translate('Weeks', 1) },
              { value: 'unlimited', label: translate('NoLimit') },
              { value: 'custom', label: translate('lng_group_invite_expire_custom') },
            ]}
            selected={expireOption}
            onChange={(value) => change({ expireOption: value })}
          />
          {expireOption === 'custom' && (
            <Button className="custom-value" isText onClick={openCalendar}>
              {`${formatNumericDate(translate, expiresAt)} ${formatTime(translate, expiresAt)}`}
            </Button>
          )}
          <p className="hint">{translate('TimeLimitHelp')}</p>
        </section>
        {!isRequestNeeded && (
          <section>
            <h4>{translate('LimitNumberOfUses')}</h4>
            <RadioGroup<UsageOption>
              name="usageOptions"
              options={[
                { value: '1', label: '1' },
                { value: '10', label: '10' },
                { value: '100', label: '100' },
                { value: '0', label: translate('NoLimit') },
                { value: 'custom', label: translate('lng_group_invite_usage_custom') },
              ]}
              selected={usageOption}
              onChange={(value) => change({ usageOption: value })}
            />
            {usageOption === 'custom' && (
              <div className="input-group">
                <input
                  className="form-control"
                  type="text"
                  inputMode="numeric"
                  value={typedLimit ?? String(usageLimit)}
                  aria-label={translate('LimitNumberOfUses')}
                  onInput={({ currentTarget }) => {
                    // This works on the input element itself, so it has to run before the value is
                    // read; the state and the parser then get the same text that the field shows.
                    showPlainDigits(currentTarget);
                    const { value } = currentTarget;
                    // Keeping the text separate from the number lets the user empty the field
                    // while typing. On blur the text is dropped and the field shows the limit that
                    // the draft really holds.
                    setTypedLimit(value);
                    change({ usageLimit: parseUsageLimit(value, usageLimit) });
                  }}
                  onBlur={() => setTypedLimit(undefined)}
                />
              </div>
            )}
            <p className="hint">{translate('UsesLimitHelp')}</p>
          </section>
        )}
      </div>
      <SaveButton
        isShown={isActive}
        isSaving={isSaving}
        ariaLabel={translate(invite ? 'SaveLink' : 'CreateLink')}
        onClick={save}
      />
      <CalendarModal
        isOpen={isCalendarOpen}
        isFutureMode
        withTimePicker
        selectedAt={expiresAt}
        submitButtonLabel={translate('Save')}
        onSubmit={(date) => {
          // The draft keeps the time in milliseconds, as getTime() returns it. Closing the
          // calendar without submitting leaves the previous time in place.
          change({ expiresAt: date.getTime() });
          closeCalendar();
        }}
        onClose={closeCalendar}
      />
    </div>
  );
};

/**
 * The edited link belongs to the given chat, whereas the saving state is read without a chat id.
 */
export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      editingInvite: selectManagement(global, chatId)?.editingInvite,
      isSaving: selectIsSavingManagement(global),
    }),
  )(InviteLinkEditor),
);
