/** Label keys of what an order costs. */
export const TO_PAY = 'CLINIC#SERVICE#REVIEW#LABEL#AMOUNT#TO#BE#PAID';
export const PAID = 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_DONE';
