/*
 * Lets the user arrange the chosen files, write a caption and pick how everything is sent. The
 * attachments and the caption belong to the parent: changes go out through callbacks and come back
 * as props. Only the choices for compression and grouping are kept here, and they are reset from
 * the settings when the dialog opens. The send button, the Enter key and the custom send menu all
 * end in `sendInWay`, which waits for unfinished attachments before it calls `onSend`. After a
 * successful send the choices are stored as the new settings.
 */
import Vexel, {
  attachKeyHandlers,
  memo,
  normalizeFileList,
  openFileDialog,
  type Signal,
  useDeferredEffect,
  useGetterState,
  useMutatePhaseEffect,
  usePersistentRef,
  useSharedResizeObserver,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectCurrentLimit } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { EDITABLE_INPUT_ID, EDITABLE_INPUT_MODAL_ID } from '../../../shared/constants';
import type { AppAttachment } from '../../../shared/types';
import { formattedTextFromHtml } from '../../../text/formattedTextFromHtml';
import SymbolMenuButton from '../../common/symbols/SymbolMenuButton';
import Button from '../../ui/Button';
import Modal from '../../ui/dialogs/Modal';
import IconButton from '../../ui/IconButton';
import DropdownMenu from '../../ui/menus/DropdownMenu';
import MenuItem from '../../ui/menus/MenuItem';
import CustomSendMenu, { type SendingWay } from '../CustomSendMenu';
import MessageInput from '../MessageInput';
import { useSymbolMenu } from '../symbols/useSymbolMenu';
import ComposerTooltips from '../tooltips/ComposerTooltips';
import AttachmentPreview from './AttachmentPreview';
import { canBeCovered, getAttachmentKind, withSpoiler } from './attachmentKinds';
import { collectDroppedFiles } from './collectDroppedFiles';
import { useDragOver } from './useDragOver';
import './AttachmentModal.scss';

export type AttachmentModalProps = {
  isOpen: boolean;
  chatId: string;
  threadId: number;
  /**
   * Treated as read-only. Each change builds a new array and hands it to `onAttachmentsUpdate`, so
   * the parent remains the single owner of the list.
   */
  attachments: AppAttachment[];
  /** The text of the composer, which is shared with the caption. */
  getHtml: Signal<string>;
  isReady: boolean;
  /**
   * If false, the caption does not take the focus by itself and the composer tooltips are off,
   * even though the dialog is open.
   */
  isForCurrentMessageList: boolean;
  isChatWithSelf: boolean;
  canUseCustomEmoji: boolean;
  /** The user has to choose a time before the files are sent. */
  shouldSchedule: boolean;
  /** Whether the user has chosen the files as media or as files. Undefined if the last setting counts. */
  shouldSuggestCompression?: boolean;
  shouldForceCompression: boolean;
  /**
   * Wins over `shouldForceCompression` and over the user's choice if several are set.
   */
  shouldForceAsFile: boolean;
  /** Set when the files are a reply to a story, whose dialogs are dark. */
  forceDarkTheme?: boolean;
  onCaptionUpdate: (html: string) => void;
  /** Returns whether the files could be sent. */
  onSend: (isCompressed: boolean, isGrouped: boolean, way?: SendingWay) => boolean;
  /**
   * The second argument carries the present spoiler state over to the added files.
   */
  onFileAppend: (files: File[], shouldSendAsSpoiler: boolean) => void;
  onAttachmentsUpdate: (attachments: AppAttachment[]) => void;
  onClear: () => void;
};

type StateProps = {
  attachmentSettings: GlobalState['attachmentSettings'];
  captionLimit: number;
};

/** The elements that may have the focus before the caption gets it. */
const PLACES_BEFORE_CAPTION = `body, .AttachmentModal .modal-dialog, #${EDITABLE_INPUT_ID}`;
/**
 * The counter for the remaining characters appears once this many or fewer are left.
 */
const CAPTION_MAX_LEFT_SHOWN = 100;
const MAX_ITEMS_IN_ROW = 3;
/**
 * Six can be divided by one, two and three, so each possible row length gives a whole column span:
 * 6, 3 or 2.
 */
const GRID_COLUMNS = 6;
/** The minimum scroll distance in px for which a line appears at the edge. */
const MIN_SCROLL = 5;

/** Shows the chosen files before they are sent, with the options for sending. */
const AttachmentModal = ({
  isOpen,
  chatId,
  threadId,
  attachments,
  getHtml,
  isReady,
  isForCurrentMessageList,
  isChatWithSelf,
  canUseCustomEmoji,
  shouldSchedule,
  shouldSuggestCompression,
  shouldForceCompression,
  shouldForceAsFile,
  forceDarkTheme,
  attachmentSettings,
  captionLimit,
  onCaptionUpdate,
  onSend,
  onFileAppend,
  onAttachmentsUpdate,
  onClear,
}: AttachmentModalProps & StateProps) => {
  const translate = useTranslateFunction();
  // Only a missing suggestion falls back to the setting. An explicit `false` counts as the user's
  // choice of plain files.
  const wantsCompressed = shouldSuggestCompression ?? attachmentSettings.shouldCompress;
  const [shouldSendCompressed, setShouldSendCompressed] = useState(wantsCompressed);
  const [shouldSendGrouped, setShouldSendGrouped] = useState(attachmentSettings.shouldSendGrouped);

  // The initial state alone is not enough, because `isOpen` can change while the component stays
  // mounted. Without this reset, a choice made for earlier files would still apply at the next
  // opening.
  useDeferredEffect(() => {
    if (!isOpen) return;
    setShouldSendCompressed(wantsCompressed);
    setShouldSendGrouped(attachmentSettings.shouldSendGrouped);
  }, [isOpen, wantsCompressed, attachmentSettings]);

  // Forcing files beats forcing compression, which beats the user's choice. With
  // `shouldSendCompressed` false, `shouldForceCompression` true and `shouldForceAsFile` false the
  // result is true; setting the last one to true makes it false.
  const isSendingCompressed = (shouldSendCompressed || shouldForceCompression) && !shouldForceAsFile;
  const isSeveral = attachments.length > 1;
  const hasMedia = attachments.some(({ quick, audio }) => quick || audio);
  const coverable = attachments.filter(canBeCovered);
  const hasSpoiler = coverable.some(({ shouldSendAsSpoiler }) => shouldSendAsSpoiler);
  // `every` is true for an empty list, so `hasSpoiler` is needed as well. Otherwise files added to
  // a list without coverable items would be marked as spoilers.
  const hasOnlySpoilers = hasSpoiler && coverable.every(({ shouldSendAsSpoiler }) => shouldSendAsSpoiler);

  // Lines at the upper and lower edge show that the list can be scrolled.
  const listRef = usePersistentRef<HTMLDivElement>();
  const previewsRef = usePersistentRef<HTMLDivElement>();
  const [isListScrolled, setIsListScrolled] = useState(false);
  const [hasMoreBelow, setHasMoreBelow] = useState(false);
  const [isCaptionScrolled, setIsCaptionScrolled] = useState(false);
  // Measures both edges of the list. With a scroll height of 600, a visible height of 400 and a
  // scroll position of 197, the upper line is shown, but the 3 px left below are under the
  // minimum, so the lower one is not.
  const followList = useStableCallback(() => {
    const { scrollTop, scrollHeight, clientHeight } = listRef.current!;
    setIsListScrolled(scrollTop >= MIN_SCROLL);
    setHasMoreBelow(scrollHeight - scrollTop - clientHeight >= MIN_SCROLL);
  });
  // Adding or deleting a file changes the height of the previews without a scroll event, so the
  // edges have to be measured on resizing too.
  useSharedResizeObserver(previewsRef, followList, !isOpen);
  const followCaption = useStableCallback((event: Event) => {
    setIsCaptionScrolled((event.target as HTMLElement).scrollTop >= MIN_SCROLL);
  });

  const captionRef = usePersistentRef<HTMLDivElement>();
  // The symbol menu and the message input work on the same element and the same HTML, so a symbol
  // picked in the menu ends up in the caption.
  const { closeSymbolMenu, ...symbols } = useSymbolMenu({
    inputRef: captionRef,
    getHtml,
    setHtml: onCaptionUpdate,
    canUseCustomEmoji,
  });
  useDeferredEffect(() => {
    if (!isOpen) closeSymbolMenu();
  }, [isOpen]);

  // The result stays undefined until the limit is near, which keeps the counter hidden. With a
  // limit of 1000, markup of 899 characters is not parsed at all. A parsed text of 950 characters
  // gives 50, and one of 1010 gives -10, so the value can be negative.
  const charactersLeft = useGetterState(() => {
    const html = getHtml();
    // Parsing the whole caption after each letter is only necessary near the limit.
    if (html.length < captionLimit - CAPTION_MAX_LEFT_SHOWN) return undefined;
    const left = captionLimit - formattedTextFromHtml(html).text.length;
    return left <= CAPTION_MAX_LEFT_SHOWN ? left : undefined;
  }, [getHtml, captionLimit]);

  // Shared by dropping and by the file dialog. Either may yield nothing, for instance after an
  // empty choice, and then the parent is not called.
  const appendFiles = useStableCallback((files: File[] | undefined) => {
    if (files?.length) onFileAppend(files, hasOnlySpoilers);
  });
  const { isDraggedOver, dragHandlers } = useDragOver(
    (transfer) => void collectDroppedFiles(transfer).then(appendFiles),
  );

  const handleAdd = useStableCallback(() => {
    openFileDialog('*', ({ target }) => appendFiles(normalizeFileList((target as HTMLInputElement).files ?? [])));
  });

  // One unfinished attachment holds back the whole message, because `onSend` covers all
  // attachments at once.
  const isUnfinished = attachments.some((attachment) => attachment.isUnfinished);
  /** The user wants to send photos that are still being made smaller. */
  const [waiting, setWaiting] = useState<{ way?: SendingWay } | undefined>(undefined);
  // With unfinished attachments this only records the wish, and the effect below calls it again
  // with the same `way` once they are ready. That second call clears `waiting` before it sends. If
  // the dialog has been closed by then, the wish is dropped and nothing is sent.
  const sendInWay = useStableCallback((way?: SendingWay) => {
    setWaiting(isUnfinished ? { way } : undefined);
    if (!isOpen || isUnfinished || !onSend(isSendingCompressed, shouldSendGrouped, way)) return;
    // Runs only after `onSend` has returned true, so a refused attempt leaves the settings alone.
    // The compression choice is stored only if none was suggested from outside; a one-time pick of
    // photos or files must not change the lasting preference.
    getActions().updateAttachmentSettings({
      shouldSendGrouped,
      ...(shouldSuggestCompression === undefined && { shouldCompress: isSendingCompressed }),
    });
  });
  // Takes no arguments on purpose: used directly as `onClick`, `sendInWay` would receive the click
  // event as its `way`.
  const handleSend = useStableCallback(() => sendInWay());
  useDeferredEffect(() => {
    if (waiting && !isUnfinished) sendInWay(waiting.way);
  }, [waiting, isUnfinished]);

  // The caption only gets the focus when the dialog has opened. Users who press Enter earlier can send as well.
  useMutatePhaseEffect(() => {
    if (!isOpen) return undefined;
    return attachKeyHandlers({
      onEnter(event) {
        // `matches` tests the focused element itself, not its ancestors, so Enter on a button
        // inside the dialog still works that button. Key repeats are ignored, so holding Enter
        // down does not send the files.
        if (event.repeat || !(event.target as Element).matches(PLACES_BEFORE_CAPTION)) return false;
        handleSend();
        return true;
      },
    });
  }, [isOpen]);

  // The menu passes `!hasSpoiler`. If one of three pictures is covered, the menu therefore
  // uncovers them all, and a second use covers them all.
  function setSpoilers(areWanted: boolean) {
    onAttachmentsUpdate(attachments.map((attachment) => withSpoiler(attachment, areWanted)));
  }

  // `with` copies the array and throws a `RangeError` for an index outside it, so the index must
  // come from the list as currently rendered.
  const toggleSpoiler = useStableCallback((index: number) => {
    const attachment = attachments[index];
    onAttachmentsUpdate(attachments.with(index, withSpoiler(attachment, !attachment.shouldSendAsSpoiler)));
  });

  // Deleting the last attachment passes an empty array to the parent; nothing here closes the
  // dialog in that case.
  const handleDelete = useStableCallback((index: number) => onAttachmentsUpdate(attachments.toSpliced(index, 1)));

  // A specific title needs compressed sending and a single kind. Two attachments of kind `image`
  // give `SendPhoto`; an image with a video, or images sent as files, give `SendFile`. An empty
  // list also ends there, since its set of kinds has size 0.
  function getTitle() {
    const kinds = new Set(attachments.map(getAttachmentKind));
    const [kind] = kinds;
    const areMedia = attachments.every(({ quick, audio }) => quick || audio);
    const key =
      isSendingCompressed && areMedia && kinds.size === 1
        ? { image: 'SendPhoto', video: 'SendVideo', audio: 'SendAudio', file: 'SendFile' }[kind]
        : 'SendFile';
    return translate(`PreviewSender.${key}`, attachments.length, 'i');
  }

  // The switch between files and media is left out when either force flag is set, as it could not
  // change the result. The spoiler entry needs compressed sending, and grouping needs at least two
  // attachments.
  function renderMenu() {
    return (
      <DropdownMenu positionX={translate.isRtl ? 'left' : 'right'}>
        <MenuItem icon="add" onClick={handleAdd}>
          {translate('Add')}
        </MenuItem>
        {hasMedia &&
          !shouldForceAsFile &&
          !shouldForceCompression &&
          (isSendingCompressed ? (
            <MenuItem icon="document" onClick={() => setShouldSendCompressed(false)}>
              {translate(isSeveral ? 'Attachment.SendAsFiles' : 'Attachment.SendAsFile')}
            </MenuItem>
          ) : (
            <MenuItem icon="photo" onClick={() => setShouldSendCompressed(true)}>
              {translate(isSeveral ? 'Send All as Media' : 'Send as Media')}
            </MenuItem>
          ))}
        {isSendingCompressed && coverable.length > 0 && (
          <MenuItem icon={hasSpoiler ? 'spoiler-disable' : 'spoiler'} onClick={() => setSpoilers(!hasSpoiler)}>
            {translate(hasSpoiler ? 'Attachment.DisableSpoiler' : 'Attachment.EnableSpoiler')}
          </MenuItem>
        )}
        {isSeveral && (
          <MenuItem
            icon={shouldSendGrouped ? 'grouped-disable' : 'grouped'}
            onClick={() => setShouldSendGrouped(!shouldSendGrouped)}
          >
            {translate(shouldSendGrouped ? 'Ungroup All Media' : 'Group All Media')}
          </MenuItem>
        )}
      </DropdownMenu>
    );
  }

  const media = attachments.filter(({ quick }) => quick);
  // A single picture, ungrouped sending and sending as files all use the plain list, where no
  // column spans are passed.
  const isGrid = media.length > 1 && isSendingCompressed && shouldSendGrouped;
  const rowLengths = getRowLengths(media.length);
  // The position is counted among the media only, because `rowLengths` has no entries for other
  // attachments. `indexOf` compares by identity, so the argument must be an object from
  // `attachments`. Anything without `quick` takes a full row of 6 columns. For five media the
  // spans are 3, 3, 2, 2, 2.
  const getColumnSpan = (attachment: AppAttachment) =>
    attachment.quick ? GRID_COLUMNS / rowLengths[media.indexOf(attachment)] : GRID_COLUMNS;

  const title = getTitle();

  return (
    <Modal
      className={joinClassNames('AttachmentModal', isDraggedOver && 'hovered', isListScrolled && 'list-scrolled')}
      isOpen={isOpen}
      isSlim
      noBackdropClose
      // After pasting a file, the user may go on writing at once. The text becomes the caption.
      isUnasked={false}
      onClose={onClear}
      ariaLabel={title}
      header={
        <div className="modal-header">
          <IconButton icon="close" ariaLabel={translate('Cancel attachments')} onClick={onClear} />
          <div className="modal-title">{title}</div>
          {renderMenu()}
        </div>
      }
    >
      <div
        className="attachment-drop-zone"
        data-dropzone
        data-attach-description={translate('Preview.Dragging.AddItems', 10)}
        {...dragHandlers}
      >
        <div ref={listRef} className="attachment-list custom-scroll" onScroll={followList}>
          <div ref={previewsRef} className={joinClassNames('attachment-previews', isGrid && 'grid')}>
            {attachments.map((attachment, index) => (
              <AttachmentPreview
                key={attachment.uniqueId ?? index}
                attachment={attachment}
                index={index}
                shouldDisplayCompressed={isSendingCompressed}
                columnSpan={isGrid ? getColumnSpan(attachment) : undefined}
                onToggleSpoiler={toggleSpoiler}
                onDelete={handleDelete}
              />
            ))}
          </div>
        </div>
      </div>
      <div className={joinClassNames('attachment-caption', (hasMoreBelow || isCaptionScrolled) && 'with-top-border')}>
        <SymbolMenuButton
          {...symbols.buttonProps}
          chatId={chatId}
          isReady={isReady}
          canSendPlainText
          isInFront={forceDarkTheme}
        />
        <MessageInput
          ref={captionRef}
          id="caption-input-text"
          chatId={chatId}
          threadId={threadId}
          isAttachmentModalInput
          customEmojiPrefix="attachment"
          editableInputId={EDITABLE_INPUT_MODAL_ID}
          isReady={isReady}
          isActive={isOpen}
          getHtml={getHtml}
          placeholder={translate('AddCaption')}
          captionLimit={charactersLeft}
          canAutoFocus={isReady && isForCurrentMessageList && isOpen}
          {...symbols.inputProps}
          onUpdate={onCaptionUpdate}
          onSend={handleSend}
          onScroll={followCaption}
        />
        <ComposerTooltips
          chatId={chatId}
          threadId={threadId}
          isEnabled={isOpen && isReady && isForCurrentMessageList}
          inputRef={captionRef}
          getHtml={getHtml}
        />
        <CustomSendMenu isDisabled={shouldSchedule} isChatWithSelf={isChatWithSelf} onChoose={sendInWay}>
          <Button className="attachment-send" size="smaller" fluid isLoading={Boolean(waiting)} onClick={handleSend}>
            {translate(shouldSchedule ? 'Next' : 'Send')}
          </Button>
        </CustomSendMenu>
      </div>
    </Modal>
  );
};

/**
 * Returns for each picture the number of pictures in its row. Rows have up to three, and none has a single one if there
 * are several pictures.
 */
function getRowLengths(count: number) {
  // Zero pictures give zero rows and thus an empty result, so the function can be called when
  // there are no media.
  const rowCount = Math.ceil(count / MAX_ITEMS_IN_ROW);
  // Adding the row index before rounding down spreads the remainder over the last rows, and the
  // lengths add up to `count`. Seven pictures make three rows of 2, 2 and 3, from 7/3, 8/3 and
  // 9/3, so the result is 2, 2, 2, 2, 3, 3, 3.
  return Array.from({ length: rowCount }, (_, row) => Math.floor((count + row) / rowCount)).flatMap((length) =>
    Array.from({ length }, () => length),
  );
}

export default memo(
  withGlobal<AttachmentModalProps>(
    (global): StateProps => ({
      attachmentSettings: global.attachmentSettings,
      captionLimit: selectCurrentLimit(global, 'captionLength'),
    }),
  )(AttachmentModal),
);
