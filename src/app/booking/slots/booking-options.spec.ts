import { type OptionFacts, setBookingOptions } from './booking-options';

const NOTHING: OptionFacts = {
  helplines: [],
  whatsapps: [],
  switchToHospital: false,
  switchToVideo: false,
  keepsType: false,
  isOnspot: false,
  isSameSpecialityVC: false,
  isWaiting: false,
};
const ELSEWHERE = [{ facilityId: '20', count: 3 }];

describe('setBookingOptions', () => {
  it.each<[Partial<OptionFacts>, string | null, boolean]>([
    [{}, null, false],
    [{ switchToHospital: true, isOnspot: true }, 'HOSPITAL', true],
    [{ switchToVideo: true, isSameSpecialityVC: true }, 'VIDEO', true],
    [{ switchToVideo: true, keepsType: true }, null, false],
    [{ switchToVideo: true, keepsType: true, isSameSpecialityVC: true }, 'VIDEOONSAMESPEC', true],
    [{ isOnspot: true, isSameSpecialityVC: true }, 'ONSPOT', true],
    [{ availableFacilities: ELSEWHERE }, null, false],
    [{ availableFacilities: ELSEWHERE, helplines: [undefined, '800'] }, null, true],
    [{ whatsapps: ['', null, 'https://wa.example'] }, null, true],
  ])('%o: offers %s, enabled %s', (facts, switchType, enabled) => {
    expect(setBookingOptions({ ...NOTHING, ...facts })).toMatchObject({ switchType, canSwitch: !!switchType, enabled });
  });

  it('takes the first number that there is', () => {
    const { helpline, whatsapp } = setBookingOptions({ ...NOTHING, helplines: ['', '801', '802'] });
    expect([helpline, whatsapp]).toEqual(['801', null]);
  });
});
