import type { AppPaymentRequestedInfo, AppTemporaryPassword } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { abortRequestGroup } from '../../abortControllers';
import {
  type InputInvoiceReference,
  toDataJson,
  toInputInvoice,
  toPaymentRequestedInfo,
} from '../../builders/input/inputObjects';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import {
  toAppPaymentForm,
  toAppPaymentInvoice,
  toAppPaymentReceipt,
  toAppShippingOption,
} from '../../builders/payments';
import { bytesToText, textToBytes } from '../../bytes';
import { getClient, invokeRequest } from '../../client';
import { localDb } from '../../localDb';
import { processUpdate } from '../../updates/manager';
import { queueUpdate } from '../../updates/queue';
import { takeUsers } from '../answeredPeers';

export async function getPaymentForm(inputInvoice: InputInvoiceReference) {
  const form = await invokeRequest(new Api.payments.GetPaymentForm({ invoice: toInputInvoice(inputInvoice) }), {
    isAskedFor: true,
  });
  if (!form) return undefined;

  if (form.photo) localDb.webDocuments[form.photo.url] = form.photo;
  return { form: toAppPaymentForm(form), invoice: toAppPaymentInvoice(form), users: takeUsers(form.users) };
}

/** Checks the order information. Returns `undefined` if the user has to correct it. */
export async function validateRequestedInfo({
  inputInvoice,
  requestInfo,
  shouldSave,
}: {
  inputInvoice: InputInvoiceReference;
  requestInfo: AppPaymentRequestedInfo;
  shouldSave?: boolean;
}) {
  const answer = await invokeRequest(
    new Api.payments.ValidateRequestedInfo({
      invoice: toInputInvoice(inputInvoice),
      info: toPaymentRequestedInfo(requestInfo),
      save: shouldSave,
    }),
  );
  // The server may accept an order without giving it an id.
  return answer && { id: answer.id, shippingOptions: answer.shippingOptions?.map(toAppShippingOption) };
}

type NewCard = {
  save?: boolean;
  /** The provider's token for the card. Only the provider can read it. */
  data?: unknown;
};

type SavedCard = {
  savedCredentialId?: string;
  temporaryPassword?: string;
};

/**
 * Resolves to whether the order is paid, or to `undefined` if the user has
 * to confirm the payment on a page of the bank.
 */
export async function sendPaymentForm({
  inputInvoice,
  formId,
  requestedInfoId,
  shippingOptionId,
  credentials,
  savedCredentialId,
  temporaryPassword,
  tipAmount,
}: {
  inputInvoice: InputInvoiceReference;
  formId: string;
  requestedInfoId?: string;
  shippingOptionId?: string;
  credentials?: NewCard;
  tipAmount?: number;
} & SavedCard) {
  const answer = await invokeRequest(
    new Api.payments.SendPaymentForm({
      formId: BigInt(formId),
      invoice: toInputInvoice(inputInvoice),
      requestedInfoId,
      shippingOptionId,
      credentials: toInputCredentials({ savedCredentialId, temporaryPassword }, credentials),
      tipAmount: tipAmount ? BigInt(tipAmount) : undefined,
    }),
    { abortControllerGroup: nameRequestGroup(formId) },
  );
  if (answer instanceof Api.payments.PaymentVerificationNeeded) {
    queueUpdate({ '@type': 'updatePaymentVerificationNeeded', url: answer.url });
    return undefined;
  }
  // The receipt only comes in this answer, not as an update.
  if (answer) processUpdate(answer.updates);
  return Boolean(answer);
}

/** Cancels a payment that waits for a connection. Once it has been sent, it can't be cancelled. */
export function cancelPayment(formId: string) {
  abortRequestGroup(nameRequestGroup(formId));
}

const nameRequestGroup = (formId: string) => `payment ${formId}`;

function toInputCredentials({ savedCredentialId, temporaryPassword }: SavedCard, { save, data = {} }: NewCard = {}) {
  return savedCredentialId && temporaryPassword
    ? new Api.InputPaymentCredentialsSaved({ id: savedCredentialId, tmpPassword: textToBytes(temporaryPassword) })
    : new Api.InputPaymentCredentials({ save, data: toDataJson(data) });
}

export async function getReceipt(chat: PeerReference, messageId: number) {
  const request = new Api.payments.GetPaymentReceipt({ peer: toInputPeer(chat), msgId: messageId });
  const receipt = await invokeRequest(request, { isAskedFor: true });
  return receipt && { receipt: toAppPaymentReceipt(receipt), users: takeUsers(receipt.users) };
}

/** Requests a temporary password, which lets the user pay with a saved card for one minute. */
export async function fetchTemporaryPaymentPassword(
  password: string,
): Promise<AppTemporaryPassword | { error: string } | undefined> {
  const answer = await getClient().getTmpPassword(password);
  if (!answer || 'error' in answer) return answer;
  return { value: bytesToText(answer.tmpPassword), validUntil: answer.validUntil };
}
