/*
 * Lists the invite links of a chat: the main link on top, then the additional ones and the revoked
 * ones. Both lists are requested when the screen is mounted and are then read from the management
 * state. Opening or editing a link first stores it in that state and then changes the screen,
 * since the next screen finds its link there. Revoking and deleting go through one shared prompt,
 * which remembers the question and the link it is about.
 */
import Vexel, {
  memo,
  useMemo,
  useMountEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getChatLink, isChatChannel } from '../../../global/helpers';
import { selectChat, selectManagement } from '../../../global/selectors';
import { ManagementScreens } from '../../../shared/enums';
import type { AppChat, AppInviteLink } from '../../../shared/types';
import InviteLinkField from '../../common/InviteLinkField';
import ScreenIntro from '../../common/screens/ScreenIntro';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import type { ManagementScreenProps } from '../screens';
import InviteLinkRow from './InviteLinkRow';
import { compareLinks } from './linkState';

/**
 * An undefined list is not loaded yet, while an empty one means that there are no links.
 */
type StateProps = {
  chat?: AppChat;
  exportedInvites?: AppInviteLink[];
  revokedExportedInvites?: AppInviteLink[];
};

type Question = 'revoke' | 'delete' | 'deleteAll';

/**
 * The keys of the texts for each question. The type check makes sure that a new kind of question
 * also gets its texts.
 */
const QUESTIONS = {
  revoke: { title: 'RevokeLink', text: 'RevokeAlert', confirm: 'RevokeButton' },
  delete: { title: 'DeleteLink', text: 'DeleteLinkHelp', confirm: 'Delete' },
  deleteAll: { title: 'DeleteAllRevokedLinks', text: 'DeleteAllRevokedLinkHelp', confirm: 'DeleteAll' },
} as const satisfies Record<Question, object>;

const InviteLinks = ({
  chatId,
  isActive,
  onScreenSelect,
  onBack,
  chat,
  exportedInvites,
  revokedExportedInvites,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const {
    loadExportedChatInvites,
    setOpenedInviteInfo,
    setEditingExportedInvite,
    editExportedChatInvite,
    deleteExportedChatInvite,
    deleteRevokedExportedChatInvites,
  } = getActions();
  // The question is kept apart from the open state, so the prompt does not lose its texts while it
  // closes.
  const [question, setQuestion] = useState<Question>('revoke');
  const [isAsking, setIsAsking] = useState(false);
  const [askedFor, setAskedFor] = useState<AppInviteLink>();

  // If loading is refused and there is no earlier list, the screen would wait forever, so it goes
  // back. It stays if old links can be shown or if the user has already left.
  const leaveEmpty = useStableCallback(() => {
    if (isActive && !exportedInvites) onBack();
  });
  // The links are loaded again, because the main link may have been replaced on another screen.
  useMountEffect(() => {
    loadExportedChatInvites({ chatId, onRefused: leaveEmpty });
    // No callback for a refusal is needed here, because without revoked links their section is
    // simply not shown.
    loadExportedChatInvites({ chatId, isRevoked: true });
  });

  const publicLink = chat && getChatLink(chat);
  // There may be no such link while the list is loading. In that case, and without a public link,
  // the field on top is left out.
  const mainInvite = exportedInvites?.find(({ isPermanent }) => isPermanent);
  const primaryLink = publicLink ?? mainInvite?.link;
  // With a public link on top, the permanent link has to appear among the rows; otherwise it
  // already stands in the field and is filtered out. filter() also makes a new array, so sort()
  // does not change the one in the global state.
  const shownInvites = useMemo(
    () => exportedInvites?.filter(({ isPermanent }) => publicLink || !isPermanent).sort(compareLinks),
    [exportedInvites, publicLink],
  );

  // The link is left out for the question about deleting all revoked links; the two other
  // questions need it.
  const ask = useStableCallback((newQuestion: Question, invite?: AppInviteLink) => {
    setQuestion(newQuestion);
    setAskedFor(invite);
    setIsAsking(true);
  });
  const stopAsking = useStableCallback(() => setIsAsking(false));

  const confirm = useStableCallback(() => {
    // This only hides the prompt. The question and its link stay set, so the lines below can still
    // use them.
    stopAsking();
    if (question === 'deleteAll') deleteRevokedExportedChatInvites({ chatId });
    else if (question === 'delete') deleteExportedChatInvite({ chatId, link: askedFor!.link });
    else editExportedChatInvite({ chatId, link: askedFor!.link, isRevoked: true });
  });

  // The order matters: the link is stored before the screen that shows it is opened.
  const open = useStableCallback((invite: AppInviteLink) => {
    setOpenedInviteInfo({ chatId, invite });
    onScreenSelect(ManagementScreens.InviteInfo);
  });
  // Without an invite the stored link becomes undefined, and the editor then creates a new one.
  const edit = useStableCallback((invite?: AppInviteLink) => {
    setEditingExportedInvite({ chatId, invite });
    onScreenSelect(ManagementScreens.EditInvite);
  });
  // The callbacks for the rows are stable, so memoized rows are not rendered again when only the
  // prompt changes.
  const askToRevoke = useStableCallback((invite: AppInviteLink) => ask('revoke', invite));
  const askToDelete = useStableCallback((invite: AppInviteLink) => ask('delete', invite));

  // The chat may be missing from the state. The check comes after the hooks, so their order does
  // not change.
  if (!chat) return undefined;

  const renderRow = (invite: AppInviteLink) => (
    <InviteLinkRow
      key={invite.link}
      invite={invite}
      onOpen={open}
      onEdit={edit}
      onRevoke={askToRevoke}
      onDelete={askToDelete}
    />
  );
  const { title, text, confirm: confirmLabel } = QUESTIONS[question];

  // A public link has no button for revoking, as it comes from the chat itself and not from an
  // invite. The button for a new link calls edit() through an arrow function, because otherwise
  // the click event would be taken for an invite.
  return (
    <div className="custom-scroll">
      <section>
        <ScreenIntro animation="Invite">
          <p>{translate(isChatChannel(chat) ? 'PrimaryLinkHelpChannel' : 'PrimaryLinkHelp')}</p>
        </ScreenIntro>
        {primaryLink && (
          <InviteLinkField
            className="link-field"
            link={primaryLink}
            title={publicLink ? 'PublicLink' : 'lng_create_permanent_link_title'}
            withShare
            onRevoke={publicLink ? undefined : () => askToRevoke(mainInvite!)}
          />
        )}
      </section>
      <section>
        <ListItem className="adds-more" icon="add" ripple onClick={() => edit()}>
          {translate('CreateNewLink')}
        </ListItem>
        {!shownInvites && <Loading />}
        {shownInvites?.length === 0 && <p className="hint">{translate('No links found')}</p>}
        {shownInvites?.map(renderRow)}
        <p className="hint">{translate('ManageLinksInfoHelp')}</p>
      </section>
      {Boolean(revokedExportedInvites?.length) && (
        <section>
          <h4>{translate('RevokedLinks')}</h4>
          <ListItem icon="delete" destructive ripple onClick={() => ask('deleteAll')}>
            {translate('DeleteAllRevokedLinks')}
          </ListItem>
          {revokedExportedInvites!.map(renderRow)}
        </section>
      )}
      <ConfirmPrompt
        isOpen={isAsking}
        title={translate(title)}
        text={translate(text)}
        confirmLabel={translate(confirmLabel)}
        confirmIsDestructive
        confirmHandler={confirm}
        onClose={stopAsking}
      />
    </div>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId }): StateProps => {
    // Before anything is stored for this chat, the empty object leaves both lists undefined, and
    // the placeholder for loading is shown.
    const { invites, revokedInvites } = selectManagement(global, chatId) ?? {};
    return {
      chat: selectChat(global, chatId),
      exportedInvites: invites,
      revokedExportedInvites: revokedInvites,
    };
  })(InviteLinks),
);
