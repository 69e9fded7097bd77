import { groupNumbersFirst } from '../../core/util/groups';
import type { HomeCareServiceGroup } from '../data/home-care.types';

/** One heading of the list, with the services below it. */
export interface HomeCareDirectiveGroup {
  /** By language; without them the plain name, a text or a label, stands. */
  directiveGroupLocale?: HomeCareServiceGroup['directiveGroupLocale'];
  directiveGroupName: string;
  directiveGroupLogo: string;
  expandSubItems: boolean;
  services: HomeCareServiceGroup[];
}

const OTHERS = 'OTHERS';
export const OTHERS_LOGO = 'assets/icon/hcservices/others_service.svg';

/** What a place offers, under its headings. Services without a heading get "OTHERS", which travels on with them. */
export function groupServices(offered: HomeCareServiceGroup[]): HomeCareDirectiveGroup[] {
  for (const service of offered) service.directiveGroupCode ||= OTHERS;
  return groupNumbersFirst(offered, ({ directiveGroupCode }) => directiveGroupCode).map((services) => {
    // The last service of a group names its heading.
    const last = services[services.length - 1];
    const isOthers = last.directiveGroupCode === OTHERS;
    return {
      ...(!isOthers && { directiveGroupLocale: last.directiveGroupLocale }),
      directiveGroupName: (!isOthers && last.directiveGroupName) || 'HOMECARE_SERV_LIST#LABEL#OTHERS',
      directiveGroupLogo: (!isOthers && last.directiveGroupLogo) || OTHERS_LOGO,
      expandSubItems: false,
      services: services.filter(({ hideHomecareDirectSelection }) => hideHomecareDirectSelection !== 'Y'),
    };
  });
}
