import { finishPhotos, prepareAttachments, releaseAttachment } from '../../../app/media/prepareAttachment';
import {
  useGetterState,
  useMountEffect,
  usePersistentRef,
  useSignalRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { getComma } from '../../../shared/formats/comma';
import { formatLocalizedFileSize } from '../../../shared/formats/numberFormats';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppAttachment, AppFormattedText } from '../../../shared/types';
import { type AttachmentRights, canSendAsMedia, getAttachmentKind, withSpoiler } from './attachmentKinds';

type Options = {
  chatId: string;
  rights: AttachmentRights;
  /** The largest allowed file, in bytes. */
  fileSizeLimit: number;
  insertText: (text: AppFormattedText) => void;
};

const MAX_NAMED_FILES = 5;
const NO_ATTACHMENTS: AppAttachment[] = [];

/** Manages the files that are about to be sent from the composer. */
export function useComposerAttachments({ chatId, rights, fileSizeLimit, insertText }: Options) {
  const translate = useTranslateFunction();
  // With a signal, files that arrive before the next render aren't lost.
  const [getAttachments, storeAttachments] = useSignalRef(NO_ATTACHMENTS);
  const attachments = useGetterState(getAttachments, [getAttachments]);
  const [shouldSuggestCompression, suggestCompression] = useState<boolean | undefined>(undefined);
  /** Pasted text that came with the files. It's inserted if the user removes the files. */
  const nextTextRef = usePersistentRef<AppFormattedText>();
  const isGoneRef = usePersistentRef(false);

  const isAllowed = (attachment: AppAttachment) =>
    rights.canSendDocuments || canSendAsMedia(getAttachmentKind(attachment), rights);

  function accept(files: readonly AppAttachment[]) {
    if (!files.every(isAllowed)) {
      getActions().showAllowedMessageTypesNotification({ chatId });
      return false;
    }
    return true;
  }

  /** Leaves out files that can't be sent, and names them. */
  function takeSendable(files: readonly File[]) {
    const emptyFiles = files.filter(({ size }) => !size);
    const largeFiles = files.filter(({ size }) => size > fileSizeLimit);
    const sendable = files.filter((file) => !emptyFiles.includes(file) && !largeFiles.includes(file));
    if (emptyFiles.length) {
      getActions().showNotification({ message: translate('EmptyFilesLeftOut', listNames(translate, emptyFiles)) });
    }
    if (largeFiles.length && !sendable.length) {
      getActions().openLimitReachedModal({ limit: 'uploadMaxFileparts' });
    } else if (largeFiles.length) {
      const limit = formatLocalizedFileSize(translate, fileSizeLimit, 0);
      const message = translate('LargeFilesLeftOut', [limit, listNames(translate, largeFiles)]);
      getActions().showNotification({ message });
    }
    return sendable;
  }

  const setAttachments = useStableCallback((next: AppAttachment[]) => {
    const keptIds = new Set(next.map(({ uniqueId }) => uniqueId));
    for (const attachment of getAttachments()) if (!keptIds.has(attachment.uniqueId)) releaseAttachment(attachment);
    storeAttachments(next);
    if (next.length) return;

    suggestCompression(undefined);
    const text = nextTextRef.current;
    nextTextRef.current = undefined;
    if (text) insertText(text);
  });

  /** Returns whether the files were added. */
  const addAttachments = useStableCallback((added: AppAttachment[], isReplacing: boolean) => {
    // The user may have opened another chat while the files were read.
    if (isGoneRef.current || !accept(added)) {
      added.forEach(releaseAttachment);
      return false;
    }
    setAttachments(isReplacing ? added : [...getAttachments(), ...added]);
    void finishPhotos(added, replacePhoto);
    return true;
  });

  const replacePhoto = useStableCallback((photo: AppAttachment) => {
    const current = getAttachments();
    const index = current.findIndex(({ uniqueId }) => uniqueId === photo.uniqueId);
    if (isGoneRef.current || index < 0) {
      releaseAttachment(photo);
      return;
    }
    const finished = { ...photo, shouldSendAsSpoiler: current[index].shouldSendAsSpoiler };
    // If the photo turns out to be unreadable, it can only be sent as a file, which may not be allowed here.
    setAttachments(accept([finished]) ? current.with(index, finished) : current.toSpliced(index, 1));
  });

  const selectFiles = useStableCallback(async (files: readonly File[], isCompressionSuggested?: boolean) => {
    const sendable = takeSendable(files);
    if (!sendable.length) return;
    if (addAttachments(await prepareAttachments(sendable), true)) suggestCompression(isCompressionSuggested);
  });

  const appendFiles = useStableCallback(async (files: readonly File[], shouldSendAsSpoiler?: boolean) => {
    const sendable = takeSendable(files);
    if (!sendable.length) return false;
    const added = await prepareAttachments(sendable);
    return addAttachments(shouldSendAsSpoiler ? added.map((one) => withSpoiler(one, true)) : added, false);
  });

  const keepNextText = useStableCallback((text: AppFormattedText) => {
    nextTextRef.current = text;
  });

  const clearAttachments = useStableCallback(() => setAttachments(NO_ATTACHMENTS));

  /** Removes the attachments without releasing their files, which the sent messages still need. */
  const handOverAttachments = useStableCallback(() => {
    nextTextRef.current = undefined;
    storeAttachments(NO_ATTACHMENTS);
    // The suggestion to compress was only meant for the files that are now removed.
    suggestCompression(undefined);
  });

  useMountEffect(() => () => {
    isGoneRef.current = true;
    getAttachments().forEach(releaseAttachment);
  });

  return {
    attachments,
    shouldSuggestCompression,
    shouldForceCompression: !rights.canSendDocuments,
    shouldForceAsFile:
      rights.canSendDocuments && attachments.some((one) => !canSendAsMedia(getAttachmentKind(one), rights)),
    setAttachments,
    selectFiles,
    appendFiles,
    keepNextText,
    clearAttachments,
    handOverAttachments,
  };
}

function listNames(translate: TranslateFunction, files: readonly File[]) {
  // Notices make links of what looks like an address. The invisible character keeps them from that.
  const names = files.slice(0, MAX_NAMED_FILES).map(({ name }) => name.replaceAll('.', '\u2060.'));
  return names.join(getComma(translate)) + (files.length > MAX_NAMED_FILES ? ' …' : '');
}

/** Chooses the compressed or the original file of each attachment. */
export function toOutgoingAttachments(attachments: readonly AppAttachment[], isCompressed: boolean): AppAttachment[] {
  return attachments.map(({ compressedFile, compressedBlobUrl, ...attachment }) => {
    if (isCompressed) {
      if (!compressedFile || !compressedBlobUrl) return attachment;
      URL.revokeObjectURL(attachment.blobUrl);
      return { ...attachment, file: compressedFile, blobUrl: compressedBlobUrl };
    }
    if (compressedBlobUrl) URL.revokeObjectURL(compressedBlobUrl);
    return attachment.voice ? attachment : { ...attachment, shouldSendAsFile: true, shouldSendAsSpoiler: undefined };
  });
}
