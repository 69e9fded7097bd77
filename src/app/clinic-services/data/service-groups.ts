import { ADD_SERVICE_ICONS, ADD_SERVICE_ICONS_COLORED } from '../../core/constants/icons';
import { firstOfEach, groupData } from '../../core/util/groups';
import type { ClinicServiceDirective, ClinicServiceGroup } from './clinic-service.types';

/** As the patient chooses among them: each service once, in groups with their pictures. */
export function serviceGroups(list: ClinicServiceDirective[]): ClinicServiceGroup[] {
  const once = firstOfEach(list, ({ directiveCode }) => directiveCode);
  return groupData(once, ({ direciveGroupCode }) => direciveGroupCode ?? '').map((services) => {
    const code = services[0]?.direciveGroupCode ?? '';
    const icons = { icon: ADD_SERVICE_ICONS_COLORED[code], iconPrimary: ADD_SERVICE_ICONS[code] };
    return { code, services: services.map((service) => ({ ...service, ...icons })) };
  });
}
