import { getMoment } from '../../core/util/dates';
import { momentOf } from '../model/dates';
import type {
  CodifiedOutcome,
  FormSection,
  FormTopic,
  FrequencyEntry,
  ReportingCode,
  ReportingSummary,
  RouteEntry,
} from '../model/form.types';
import { answerText, answersOf, firstText, isCodified, isReportable } from '../model/values';
import { SEPARATOR } from './composite';

/** The values of codified fields under the title of their topic, which its copies share. */
export function getCodifiedOutcomes(topics: readonly FormTopic[] | undefined): CodifiedOutcome[] | null {
  if (!topics) return null;
  const entries: CodifiedOutcome[] = [];
  for (const topic of topics) {
    const outcomes = (topic.sections ?? [])
      .filter((section) => isCodified(section) && isReportable(section))
      .map(({ domainCode, selected }) => ({ code: domainCode, value: selected }));
    const index = findInData(topic, entries);
    if (index >= 0) entries[index].outcomes.push(...outcomes);
    else if (outcomes.length) entries.push({ topic: topic.topic, outcomes });
  }
  return entries;
}

function findInData({ topic }: FormTopic, entries: readonly CodifiedOutcome[]): number {
  return entries.map((entry) => entry.topic).lastIndexOf(topic);
}

/** The answers that a doctor's overview shows; nothing without any. */
export function getReportingOutcomes(topics: readonly FormTopic[], noteCode?: string): ReportingSummary | null {
  const reported = topics
    .map((topic) => ({ topicName: topic.topic, codes: (topic.sections ?? []).flatMap(codesOf) }))
    .filter(({ codes }) => codes.length)
    .map((topic, index) => ({ ...topic, seqNo: index + 1 }));
  return reported.length ? { noteCode, topics: reported } : null;
}

function codesOf(section: FormSection): ReportingCode[] {
  const codes = section.type === 'compositeField' && section.multipleFields ? codesOfParts(section) : [];
  if (!isReported(section)) return codes;
  const code = reportingOutcomeForSection(section);
  if (section.type === 'masterLinked') {
    code.selectedCode = section.selectedCode;
    code.selectedvalue = section.selectedValue;
  }
  return [...codes, code];
}

function codesOfParts(section: FormSection): ReportingCode[] {
  const parts = (section.multipleFields ?? []).filter(isReported);
  const title = isCodified(section) ? section.domainName : firstText(section.question);
  const values = parts.map(({ selected }) => selected).join(' ');
  const codes: ReportingCode[] = [];
  if (values) {
    codes.push({
      name: title || parts.map(({ domainName }) => domainName).join(SEPARATOR),
      code: parts.map(({ domainCode }) => domainCode).join(SEPARATOR),
      values,
      displayTxt: parts.map(getTextFromAnswer).join(' '),
    });
  }
  const { externalEvent, apptRefNumber } = section;
  if (externalEvent === 'BOOK_APPT' && apptRefNumber) {
    const booked = generateAppointmentMetaDataForPreview(section);
    codes.push({
      name: 'Appointment booked',
      code: externalEvent,
      values: booked,
      displayTxt: booked,
      apptRefNumber,
    });
  }
  return codes;
}

function isReported(section: FormSection): boolean {
  return isCodified(section) && section.domainControls?.reportingFieldYn === 'Y' && isReportable(section);
}

/** One answer as it is reported. The lists give frequencies and routes of a prescription their names. */
export function reportingOutcomeForSection(
  section: FormSection,
  frequencies: readonly FrequencyEntry[] = [],
  routes: readonly RouteEntry[] = [],
): ReportingCode {
  const { domainName: name, domainCode: code, type, selected, selectedMaster, publicPath } = section;
  const entry = { name, code, type, values: selected };
  const asDate = (format: string) => ({ ...entry, displayTxt: momentOf(section)?.format(format) ?? null });
  switch (type) {
    case 'resultLinked': {
      const [result] = Array.isArray(selected) ? (selected as { resultNum?: unknown; uom?: string }[]) : [];
      const reading = result ? `${String(result.resultNum)} ${result.uom ?? ''}` : '';
      return { ...entry, values: reading, displayTxt: reading };
    }
    case 'mergeFields':
      return { ...entry, displayTxt: selected as string, _format: 'HTML' };
    case 'segment':
      return { ...entry, displayTxt: getValueForSegment(selected as string, code, frequencies, routes) };
    case 'draw':
      return { ...entry, displayTxt: publicPath };
    case 'masterLinked':
      return { ...entry, displayTxt: selected as string, selectedCode: selectedMaster?.code ?? selectedMaster };
    case 'date':
      return asDate('DD-MMM-YYYY');
    case 'dateAndTime':
      return asDate('DD-MMM-YYYY h:mm a');
    case 'time':
      return asDate('h:mm a');
    default:
      return { ...entry, displayTxt: selected as string };
  }
}

function getValueForSegment(
  value: string,
  code: string | undefined,
  frequencies: readonly FrequencyEntry[],
  routes: readonly RouteEntry[],
): string {
  const name =
    code === 'PRESFRQ'
      ? frequencies.find(({ Freqcode }) => Freqcode === value)?.Freqdesc
      : code === 'PRESROUTE'
        ? routes.find(({ routecode }) => routecode === value)?.routedesc
        : undefined;
  return name ?? value;
}

/** A list that was filled elsewhere holds the answer's code. */
function getTextFromAnswer(section: FormSection): string {
  const value = section.selected as string;
  if (section.type !== 'select' || !isCodified(section)) return value;
  const answer = answersOf(section).find(({ code }) => code === value);
  return (answer && answerText(answer)) || value;
}

/** A booked follow-up visit in words. */
function generateAppointmentMetaDataForPreview({ apptData, apptRefNumber = '' }: FormSection): string {
  const { apptDate, apptTime } = apptData ?? {};
  if (!apptDate || !apptTime) return apptRefNumber;
  const at = getMoment(`${apptDate} ${apptTime}`, 'YYYY-MM-DD HH:mm');
  return `${at.format('DD MMMM YYYY h:mm a')} (${apptRefNumber})`;
}
