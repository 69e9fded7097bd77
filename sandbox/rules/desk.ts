/** What the desk hands out with a visit: the receipt, and the way to the room. */
export function deskRecord(visitId: string, paid = '0.00') {
  return {
    billNo: `BL-${visitId}`,
    receiptNo: `RC-${visitId}`,
    receiptAmount: paid,
    status: 'CHECKEDIN',
    mappingFloorControls: { floor: { show: true }, waitingArea: { show: true }, room: { show: true } },
    mappingFloorInfo: {
      floor: { en: 'First floor', ar: 'الطابق الأول' },
      waitingArea: 'B',
      room: '104',
    },
  };
}
