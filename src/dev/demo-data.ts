import { inject } from '@angular/core';

import { portrait } from '../../sandbox/pictures/portrait';
import { MasterDataState } from '../app/core/master/master-data.state';
import type { FacilityServices } from '../app/core/master/master.types';
import { PermissionService } from '../app/core/permissions/permission.service';

// From the address: other modules read it before the document has it.
export const language = new URLSearchParams(location.search).get('lang') === 'ar' ? 'ar' : 'en';

export const localized = (en: string, ar: string, field = 'name') => [
  { locale: 'en', [field]: en },
  { locale: 'ar', [field]: ar },
];

const SPECIALITIES = [
  { specialityId: 'FAM', icon: '7', specialityName: localized('Family medicine', 'طب الأسرة') },
  { specialityId: 'PAED', icon: '6', specialityName: localized('Paediatrics', 'طب الأطفال') },
  { specialityId: 'CARD', icon: '1', specialityName: localized('Cardiology', 'أمراض القلب') },
];

const DOCTORS: [speciality: string, en: string, ar: string][] = [
  ['FAM', 'Dr. Reem Al-Zahrani', 'د. ريم الزهراني'],
  ['FAM', 'Dr. Khalid Al-Dosari', 'د. خالد الدوسري'],
  ['PAED', 'Dr. Omar Al-Subaie', 'د. عمر السبيعي'],
  ['CARD', 'Dr. Salma Al-Ghamdi', 'د. سلمى الغامدي'],
  ['FAM', 'Dr. Faisal Al-Mutlaq', 'د. فيصل المطلق'],
  ['PAED', 'Dr. Huda Al-Qahtani', 'د. هدى القحطاني'],
  ['CARD', 'Dr. Lama Al-Rashid', 'د. لمى الراشد'],
  ['FAM', 'Dr. Tariq Mansour', 'د. طارق منصور'],
];

const CLINIC: FacilityServices = {
  facilityId: '10',
  specialities: SPECIALITIES,
  practitioners: DOCTORS.map(([specialityId, en, ar], index) => ({
    resourceId: `D${index + 1}`,
    resourceName: localized(en, ar),
    resourceAvatarURL: `data:image/svg+xml,${encodeURIComponent(portrait(`D${index + 1}`) ?? '')}`,
    specialityId,
    additionalInfo: { info: SPECIALITIES.find((entry) => entry.specialityId === specialityId)?.specialityName },
    rank: index,
    schedulerControls: { consultType: 'HOSPVIDEO', directBooking: 'true', charge: '180', videoConsultCharge: '120' },
  })),
};

/** A clinic with its doctors, as master data would bring them. Call it where `inject` works. */
export function useDemoData(settings: Record<string, unknown> = {}): void {
  const state = inject(MasterDataState);
  const name = localized('Voran Palm Gate', 'فوران بوابة النخيل');
  const facilityAddress = localized('12 Palm Gate Road, Riyadh', '١٢ طريق بوابة النخيل، الرياض', 'text');
  state.facilities = [{ facilityId: '10', facilityName: name, facilityAddress }];
  state.facilityServices = [CLINIC];
  inject(PermissionService).updateZiVidPermissions(settings);
}
