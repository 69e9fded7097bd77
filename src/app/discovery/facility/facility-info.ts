import type { SchedulingRules } from '../../core/master/master.types';
import type { FacilityInfo } from '../../shared/prompts/prompt.types';

/** A clinic's opening hours for its details; `label` looks up the names of a day range such as "SUN-THU". */
export function facilityInfoOf(
  facilityId: string,
  schedulingRules: SchedulingRules | undefined,
  label: (key: string) => string,
): FacilityInfo {
  const rules = (schedulingRules ?? {}) as Partial<FacilityInfo>;
  const dayRange = (days?: string) =>
    days
      ?.split('-')
      .map((day) => label(day.trim()))
      .join(' - ');
  return {
    facilityId,
    clinicDutyHours: rules.clinicDutyHours,
    clinicAvailDays: dayRange(rules.clinicAvailDays),
    clinicAvailHours: rules.clinicAvailHours,
    erDutyHours: rules.erDutyHours,
    clinicERAvailDays: dayRange(rules.clinicERAvailDays),
    clinicERAvailHours: rules.clinicERAvailHours,
  };
}
