import { Pipe, type PipeTransform, inject } from '@angular/core';
import { Facilities } from '../../../core/master/facilities';

/** With "BOOKAPPT" without the facilities that take no ordinary visits. No page uses it yet. */
@Pipe({ name: 'facilityFilter' })
export class FacilityFilterPipe implements PipeTransform {
  private readonly facilities = inject(Facilities);

  transform<T extends { facilityId?: string | null }>(list: T[] | null | undefined, purpose?: string | null): T[] {
    if (purpose !== 'BOOKAPPT') return list ?? [];
    return (list ?? []).filter(({ facilityId }) => {
      const rules = this.facilities.findFacility(facilityId)?.facilityControls?.schedulingRules;
      return !rules?.ziVidSettings?.hideFacilityForNormalVisit;
    });
  }
}
