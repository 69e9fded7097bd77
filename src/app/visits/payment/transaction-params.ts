import type { TransactionRequest } from './payment.types';

/** Starts the payment for something new. */
export function generateTransactionParams(
  { personid, uhid }: { personid?: string; uhid?: string },
  amount: number | string,
  requestType: TransactionRequest['requestType'],
): TransactionRequest {
  return { linkedPersonId: personid, patientId: uhid, amount, episodeType: 'R', encounterId: '0', requestType };
}
