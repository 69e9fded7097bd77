import type { DirectiveGroup, RecommendedService } from '../data/clinic-service.types';

/** Insurers' answers with which a service can't be booked. */
export interface ApprovalRestrictions {
  /** Values of `approvalStatus`. */
  statuses: string[];
  /** Values of `approvalStatusCode`. */
  codes: string[];
}

/** Whether the service is ticked until the patient says otherwise. */
export function isOffered(service: RecommendedService, { statuses, codes }: ApprovalRestrictions): boolean {
  const { approvalStatus = '', approvalStatusCode = '' } = service;
  // Servers write both "PENDING" and "Pending".
  const isRefused = statuses.some((status) => status.toUpperCase() === approvalStatus.toUpperCase());
  return approvalStatusCode !== 'IE' && !codes.includes(approvalStatusCode) && !isRefused;
}

/** Whether a tap can tick the service. A pending one is ticked at first, but once cleared it waits for the insurer. */
export function isBookable(service: RecommendedService, restrictions: ApprovalRestrictions): boolean {
  return service.approvalStatusCode !== 'P' && isOffered(service, restrictions);
}

export function toggleService(service: RecommendedService, restrictions: ApprovalRestrictions): void {
  service.selected = !service.selected && isBookable(service, restrictions);
}

export function isListed({ hideHomecareDirectSelection }: RecommendedService): boolean {
  return hideHomecareDirectSelection !== 'Y';
}

/** What isn't listed is booked with the listed services of its directive, never without them. */
export function takeHiddenAlong(services: RecommendedService[], restrictions: ApprovalRestrictions): void {
  const listed = services.filter(isListed);
  if (!listed.length) return;
  const isWanted = listed.some(({ selected }) => selected);
  for (const service of services) {
    if (!isListed(service)) service.selected = isWanted && isOffered(service, restrictions);
  }
}

/** The services that the box of their group ticks and clears; it leaves pending ones as they are. */
export function inGroupBox(services: RecommendedService[], restrictions: ApprovalRestrictions): RecommendedService[] {
  return services.filter(
    (service) =>
      isListed(service) && isBookable(service, restrictions) && service.approvalStatus?.toUpperCase() !== 'PENDING',
  );
}

export function toggleGroup(services: RecommendedService[], restrictions: ApprovalRestrictions): void {
  const choices = inGroupBox(services, restrictions);
  const selected = !choices.every((service) => service.selected);
  for (const service of choices) service.selected = selected;
}

/** "checkedbox" only when all that can be ticked are. */
export function groupMarks(
  services: RecommendedService[],
  restrictions: ApprovalRestrictions,
): Pick<DirectiveGroup, 'iconState' | 'selectedCount'> {
  const choices = inGroupBox(services, restrictions);
  const isFull = choices.length > 0 && choices.every(({ selected }) => selected);
  return {
    iconState: isFull ? 'checkedbox' : 'checkmultiple',
    selectedCount: services.filter(({ selected }) => selected).length,
  };
}
