import { Pipe, type PipeTransform } from '@angular/core';

interface Topic {
  sections?: { mandatory?: unknown }[] | null;
}

/** The topics of a form that ask for something mandatory. No page uses it yet. */
@Pipe({ name: 'clinicalformMandatoryFilter' })
export class ClinicalformMandatoryFilterPipe implements PipeTransform {
  transform<T extends Topic>(topics: T[] | null | undefined, mandatoryOnly: boolean | null | undefined): T[] {
    if (!mandatoryOnly) return topics ?? [];
    return (topics ?? []).filter((topic) =>
      topic.sections?.some(({ mandatory }) => mandatory === true || mandatory === 'true'),
    );
  }
}
