import type { FacilityAvailability } from '../../visits/appointments/booking.types';

export type SwitchType = 'HOSPITAL' | 'VIDEO' | 'ONSPOT' | 'VIDEOONSAMESPEC';

/** The other ways to care than the times that are shown. */
export interface BookingOptions {
  helpline: string | null;
  whatsapp: string | null;
  switchType: SwitchType | null;
  availableFacilities: FacilityAvailability[] | null;
  showHelpline: boolean;
  showWhatsApp: boolean;
  /** The alternative of `switchType` is offered. */
  canSwitch: boolean;
  availableInOtherFacilities: boolean;
  /** Free times at other facilities alone don't count. */
  enabled: boolean;
  /** More may come. */
  isWaiting: boolean;
}

/** What the slot page knows of the doctor and of the day. */
export interface OptionFacts {
  /** The doctor's, the facility's and the provider's: the first that there is counts. */
  helplines: (string | null | undefined)[];
  whatsapps: (string | null | undefined)[];
  /** The same doctor also sees patients at a clinic. */
  switchToHospital: boolean;
  switchToVideo: boolean;
  /** An existing appointment and a package's consultation keep their type. */
  keepsType: boolean;
  isOnspot: boolean;
  isSameSpecialityVC: boolean;
  availableFacilities?: FacilityAvailability[];
  isWaiting: boolean;
}

export function setBookingOptions(facts: OptionFacts): BookingOptions {
  const helpline = facts.helplines.find(Boolean) ?? null;
  const whatsapp = facts.whatsapps.find(Boolean) ?? null;
  const switchType = switchTypeOf(facts);
  const availableFacilities = facts.availableFacilities ?? null;
  return {
    helpline,
    whatsapp,
    switchType,
    availableFacilities,
    showHelpline: !!helpline,
    showWhatsApp: !!whatsapp,
    canSwitch: !!switchType,
    availableInOtherFacilities: !!availableFacilities?.length,
    enabled: !!(helpline || whatsapp || switchType),
    isWaiting: facts.isWaiting,
  };
}

function switchTypeOf(facts: OptionFacts): SwitchType | null {
  if (!facts.keepsType && facts.switchToHospital) return 'HOSPITAL';
  if (!facts.keepsType && facts.switchToVideo) return 'VIDEO';
  if (facts.isOnspot) return 'ONSPOT';
  return facts.isSameSpecialityVC ? 'VIDEOONSAMESPEC' : null;
}
