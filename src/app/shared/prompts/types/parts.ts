import { alertCircleOutline, warningOutline } from 'ionicons/icons';

import { isWrittenOff } from '../../../core/http/read-reply';
import type { PromptInputs, PromptType } from '../prompt.types';

/** Prompt types by name. */
export type PromptRows = Readonly<Record<string, (inputs: PromptInputs) => PromptType>>;

export const WARNING = { src: warningOutline, tone: 'warning' } as const;
/** Before something is deleted; the control that does it is `danger` too. */
export const DELETION = { src: warningOutline, tone: 'danger' } as const;
export const ERROR = { src: alertCircleOutline, tone: 'danger' } as const;

/** The server says which of its messages are meant for the patient. */
export function errorMessageOf(errorInfo: unknown): string {
  const data = fieldOf(errorInfo, 'data');
  const isMeant = fieldOf(data, 'displayErrorMessage');
  return isMeant && !isWrittenOff(isMeant) ? textAt(data, 'message') : '';
}

export function fieldOf(record: unknown, name: string): unknown {
  return (record as Record<string, unknown> | null | undefined)?.[name];
}

export function textAt(record: unknown, name: string): string {
  const value = fieldOf(record, name);
  return typeof value === 'string' ? value : '';
}
