import { TestBed } from '@angular/core/testing';
import { practitioner } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { MasterDataState } from '../../core/master/master-data.state';
import type { Practitioner } from '../../core/master/master.types';
import { PermissionService } from '../../core/permissions/permission.service';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { PractitionerControls } from './practitioner-controls';

describe('PractitionerControls', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
    TestBed.inject(ProviderSettings).setPaymentUrl('/payment/');
  });

  const configure = (settings: Record<string, unknown>) =>
    TestBed.inject(PermissionService).updateZiVidPermissions(settings);
  function employ(schedulerControls: Practitioner['schedulerControls']): void {
    const practitioners = [{ ...practitioner('D1', 'CARD'), schedulerControls }];
    TestBed.inject(MasterDataState).facilityServices = [{ facilityId: '10', practitioners }, { facilityId: '20' }];
  }
  const check = (code: string, facilityId = '10', discovered?: Practitioner) =>
    TestBed.inject(PractitionerControls).checkPractitionerControls(facilityId, 'D1', code, discovered);

  it.each([
    ['BOOK', 'directBooking', 'true'],
    ['PAYONBOOKVISIT', 'payableOnline', 'true'],
    ['PAYONBOOKVC', 'payableOnlineForVidConsultation', 'Y'],
    ['PAYLATERVISIT', 'optionalPay', 'Y'],
    ['PAYLATERVC', 'optionalPayForVideo', 'Y'],
    ['PAYONCHECKINVISIT', 'payableOnVisit', 'true'],
    ['PAYONCHECKINVC', 'payableVisitForVidConsultation', 'Y'],
  ])('answers %s by %s, which only "%s" switches on', (code, control, on) => {
    const accepted = ['true', 'Y', '1', true, 'false', undefined].filter((value) => {
      employ({ [control]: value });
      return check(code);
    });
    expect(accepted).toEqual([on]);
  });

  it('takes no payment with a booking where the provider has no payment page', () => {
    employ({ payableOnline: 'true', payableOnlineForVidConsultation: 'Y', optionalPay: 'Y' });
    TestBed.inject(ProviderSettings).setPaymentUrl(undefined);
    expect(['PAYONBOOKVISIT', 'PAYONBOOKVC', 'PAYLATERVISIT'].map((code) => check(code))).toEqual([false, false, true]);
  });

  it('says no for an unknown code, and where the practitioner does not work', () => {
    employ({ directBooking: 'true' });
    expect([check('FLY'), check('BOOK', '20'), check('BOOK', '99')]).toEqual([false, false, false]);
  });

  it('takes payment from the insured by configuration, but only for a known practitioner', () => {
    employ(undefined);
    expect(check('PAYFORINSURANCEPATIENT')).toBe(false);
    configure({ enablePayOnConsultForInsurance: 'Y' });
    expect([check('PAYFORINSURANCEPATIENT'), check('PAYFORINSURANCEPATIENT', '20')]).toEqual([true, false]);
  });

  it('trusts the record of a discovered doctor only while booking goes through discovery', () => {
    const found = { ...practitioner('D1', 'CARD'), schedulerControls: { directBooking: 'true' } };
    const discovered = { ...found, isDiscoveredDoctor: true };
    expect(check('BOOK', '99', discovered)).toBe(false);
    configure({ appointmentWithDiscovery: 'Y' });
    expect([check('BOOK', '99', discovered), check('BOOK', '99', found)]).toEqual([true, false]);
  });
});
