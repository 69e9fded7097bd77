import type { Directive, DirectiveConcept } from '../../core/master/master.types';
import type { PackageCatalogue } from '../../core/master/package-catalogue';
import type { HealthPackage, PackageFacilityOffer, PackageServiceLine } from './packages.types';

/** What is booked together with a service. The records are the catalogue's own. */
export interface GroupedConcepts<Line = PackageServiceLine> {
  concept: HealthPackage[];
  /** Those of the service itself; "*ALL" may be among them. */
  applicableFacilities: PackageFacilityOffer[];
  firstService: Line;
}

type ServiceReference = Pick<PackageServiceLine, 'conceptCode' | 'directiveCode' | 'serviceCode' | 'serviceInd'>;

/** The concepts that a package books with its first service, as the service's directive groups them. */
export function getGroupedConcepts<Line extends ServiceReference>(
  catalogue: Pick<PackageCatalogue, 'findDirective' | 'getAllDirectives'>,
  firstService: Line,
  services: readonly ServiceReference[],
): GroupedConcepts<Line> {
  const directives = catalogue.getAllDirectives();
  const directive =
    catalogue.findDirective(directives, firstService) ??
    directives.find(({ code }) => code === firstService.serviceInd);
  const concept = directive ? (conceptsOf(directive, firstService, services) as HealthPackage[]) : [];
  const first = concept.find(({ code }) => code === firstService.conceptCode) ?? concept.at(0);
  return { concept, applicableFacilities: first?.facilities ?? [], firstService };
}

function conceptsOf(
  directive: Directive,
  firstService: ServiceReference,
  services: readonly ServiceReference[],
): DirectiveConcept[] {
  const concepts = directive.concepts ?? [];
  const first = concepts.find(({ code }) => code === codeOf(firstService));
  const codes = services
    .filter((line) => (line.directiveCode || line.serviceInd) === directive.code)
    .map((line) => codeOf(line));
  const included = concepts.filter(({ code }) => codes.includes(code));
  switch (directive['serviceAppointmentBookingGrp']) {
    case 'CS':
      return included;
    case 'CET':
      return first ? included.filter((concept) => concept['careElementType'] === first['careElementType']) : [];
    default:
      return first ? [first] : [];
  }
}

function codeOf({ conceptCode, serviceCode }: ServiceReference): string | undefined {
  return conceptCode || serviceCode;
}
