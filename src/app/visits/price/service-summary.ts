import type {
  Appointment,
  BookedService,
  OrderedConcept,
  OrderedDirective,
  ServiceSummary,
} from '../../core/flows/booking-flow.types';

/** Cost and duration of an appointment's services; the duration is at most `maxMinutes`, where that is given. */
export function getClinicServiceDetails(appointment: Appointment, maxMinutes?: number): ServiceSummary {
  const directives = appointment.resourceDetail?.servicesToOrder;
  if (!directives) return { isServiceAppt: false };
  const concepts = directives.flatMap((directive) => directive.concepts ?? []);
  const sum = (amountOf: (concept: OrderedConcept) => number) =>
    concepts.reduce((total, concept) => total + (amountOf(concept) || 0), 0);
  const minutes = sum(({ serviceTime, serviceHm }) => Number(serviceTime) * (serviceHm === 'M' ? 1 : 60));
  const totalDuration = Math.min(minutes, maxMinutes || Infinity);
  return {
    isServiceAppt: true,
    totalServiceCost: sum(({ serviceCost }) => Number(serviceCost)),
    totalDuration,
    durStr: durationText(totalDuration),
    bookedServices: directives.flatMap((directive) =>
      (directive.concepts ?? []).map((concept) => bookedService(directive, concept)),
    ),
  };
}

function bookedService({ directiveCode, directiveDesc }: OrderedDirective, concept: OrderedConcept): BookedService {
  const { code, desc, serviceTime, serviceHm, serviceCost, ...unchanged } = concept;
  return {
    ...unchanged,
    directiveCode,
    directiveName: directiveDesc,
    conceptCode: code,
    conceptName: desc,
    details: { servicetime: serviceTime, servicetimehm: serviceHm, servicecost: serviceCost },
  };
}

function durationText(minutes: number): string {
  const field = (value: number) => String(Math.floor(value)).padStart(2, '0');
  const rest = `${field(minutes % 60)} minutes`;
  return minutes < 60 ? rest : `${field((minutes / 60) % 24)} hours ${rest}`;
}
