import { notFound, whole, type SandboxApi, type SignedInCall } from '../api.ts';
import { endTransaction, startTransaction, transactions, type Transaction } from '../rules/payments.ts';
import { expiryOf, holdSlot, holds } from '../rules/schedule.ts';
import { afterUnits } from '../rules/service-times.ts';
import { bookingRecord, visitRecord } from '../wire.ts';

/** Payments and the slots that are held meanwhile. The card page itself is in `payment-pages.ts`. */
export function payments(api: SandboxApi): void {
  api.platform('/payments/startTransaction', ({ state, account, body }) => {
    const { transactionId, hold } = startTransaction(state, account, body);
    const held = hold && { blockId: hold.blockId, blockedExpiryDateTime: expiryOf(hold) };
    if (body.applePay) return { data: { transaction_id: transactionId }, applePayData: APPLE_PAY, ...held };
    return {
      transaction_id: transactionId,
      savedCards: account.savedCards,
      saved_card_token: '',
      savedSTCNumber: [],
      ...held,
    };
  });

  // Nothing is left to pay: the payment is only recorded.
  api.platform('/payments/updateAlternatePayments', ({ state, account, body }) => {
    const transaction = startTransaction(state, account, body);
    endTransaction(state, transaction, true);
    return { transaction_id: transaction.transactionId };
  });

  api.platform('/payments/updateApplePayStatus', (call) => {
    const transaction = findTransaction(call, call.body.merchant_reference);
    endTransaction(call.state, transaction, Boolean(call.body.appleData));
    return whole({ status: 'SUCCESS', amount: transaction.amount });
  });

  api.platform('/payments/transactionDetail', (call) => {
    const transaction = findTransaction(call, call.body.transactionId);
    const { transactionId, requestType, status, appointment, made, amount, hold, request, error } = transaction;
    return whole({
      transactionId,
      requestType,
      status,
      ...(status !== 'P' && { gatewayRefId: `G${transactionId.slice(1)}` }),
      response: appointment
        ? {
            ...bookingRecord(appointment, amount, call),
            ...(requestType === 'CHECKIN' && visitRecord(appointment)),
          }
        : made,
      transactionRequest: { blockId: hold?.blockId },
      facility: request.facilityId,
      error,
    });
  });

  api.platform('/payments/setSlotAsBlock', ({ state, body }) => {
    const { facilityId, clinicCode, practId: resourceId, appointmentDate, appointmentTime, noOfSlots } = body;
    const hold = holdSlot(state, {
      facilityId,
      clinicCode,
      resourceId,
      dateTime: `${appointmentDate} ${appointmentTime}`,
      ...(noOfSlots && { endTime: afterUnits(appointmentTime, Number(noOfSlots)) }),
    });
    return { pBlockId: hold.blockId, blockedExpiryDateTime: expiryOf(hold) };
  });

  // Also sent after a paid transaction, whose hold has become an appointment by then.
  api.platform('/payments/unBlockSlot', ({ state, body }) => void holds(state).delete(body.blockId));

  api.platform('/payments/getSavedCards', ({ account }) => ({ savedCards: account.savedCards }));
  api.platform('/payments/deleteSavedCards', ({ account, body }) => {
    const removed = (body as { tokenName: string }[]).map(({ tokenName }) => tokenName);
    account.savedCards = account.savedCards.filter(({ cardsInfo }) => !removed.includes(cardsInfo.savedCardToken));
    return {};
  });
}

function findTransaction({ state, account }: SignedInCall, transactionId: string): Transaction {
  const transaction = transactions(state).get(transactionId);
  if (transaction?.account.personId !== account.personId) throw notFound({ en: 'Payment', ar: 'الدفعة' });
  return transaction;
}

const APPLE_PAY = {
  itemLabel: { en: 'Voran', ar: 'فوران' },
  merchantIdentifier: 'merchant.example.voran',
  currencyCode: 'SAR',
  countryCode: 'SA',
  shippingMethods: [],
  billingAddressRequirement: 'none',
  shippingAddressRequirement: 'none',
  shippingType: 'service',
  merchantCapabilities: ['3ds'],
  supportedNetworks: ['visa', 'masterCard', 'mada'],
};
