import { readReply } from '../../core/http/read-reply';
import type { FormTopic } from '../../forms/model/form.types';
import type { ReportFormat } from '../../records/data/records.types';
import type { JsonReportContent } from '../results/results.types';

/** A filled form. */
export interface FormReportContent {
  topics?: FormTopic[];
}

/** What a report's page shows of it. */
export interface ReportContent {
  html?: string;
  results?: JsonReportContent;
  form?: FormReportContent;
  /** The address of a page that is the report itself. */
  address?: string;
  /** As it came, for the printer. */
  text?: string;
}

/** Fails for a text that isn't what the format promises. A format that nobody knows shows nothing. */
export function readContent(format: ReportFormat | undefined, text: string): ReportContent {
  switch (format) {
    case 'CLOBFORMAT':
      return { html: text, text };
    case 'FORMFORMAT':
      return { form: readReply(recordIn<FormReportContent>(text)), text };
    case 'JSONFORMAT':
      return { results: readReply(resultsIn(text)), text };
    default:
      return { text };
  }
}

/** Laboratories write line breaks into their values as they are. */
function resultsIn(text: string): JsonReportContent {
  const inOneLine = (value: string) => value.replace(/\r\n|[\n\r\t]/g, '<br/>');
  const results = recordIn<JsonReportContent>(text.replace(/"[^"\\]*(?:\\.[^"\\]*)*"/g, inOneLine));
  // A report without results still has its date; else it is an answer of another kind.
  const isReport = 'Events' in results || 'Event date' in results;
  if (!isReport || !Array.isArray(results.Events ?? [])) throw new Error('These are no results.');
  return results;
}

function recordIn<T extends object>(text: string): T {
  const record: unknown = JSON.parse(text);
  if (!record || typeof record !== 'object' || Array.isArray(record)) throw new Error('This is no report.');
  return record as T;
}
