import { Injectable, Pipe, PipeTransform, inject } from '@angular/core';
import { LanguageService } from '../language/language.service';
import { Facilities } from '../master/facilities';
import type { Facility, LocalizedText, Practitioner, Speciality } from '../master/master.types';
import { Practitioners } from '../master/practitioners';
import { entryFor, textFor } from './localized-text';

/** A field of the current language's entry, else of the first one, whatever it holds. No page uses it yet. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'locale' })
export class LocalePipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform(value: LocalizedText | string | null | undefined, mode = 'LABELS', field = ''): unknown {
    if (mode !== 'LOCALE') return undefined;
    if (typeof value === 'string') return value;
    return value?.length ? entryFor(value, this.language.getCurrentLanguage())?.[field] : '';
  }
}

type MasterRecord = Facility | Speciality | Practitioner;

/** The master record with an id, or with form "NAME" its name. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'findLocaleArray' })
export class FindLocaleArrayPipe implements PipeTransform {
  private readonly language = inject(LanguageService);
  private readonly facilities = inject(Facilities);
  private readonly practitioners = inject(Practitioners);

  transform(
    id: string | null | undefined,
    kind: string,
    fallback?: string,
    form?: string,
  ): MasterRecord | string | undefined {
    const found = this.find(id, kind);
    if (!found) return ['FAC', 'SPEC', 'PRACT'].includes(kind) ? fallback : undefined;
    const [record, names] = found;
    return form === 'NAME' ? (textFor(names, this.language.getCurrentLanguage(), 'name') ?? '') : record;
  }

  private find(id: string | null | undefined, kind: string): [MasterRecord, LocalizedText] | undefined {
    switch (kind) {
      case 'FAC': {
        const facility = this.facilities.getAnyFacility(id);
        return facility && [facility, facility.facilityName];
      }
      case 'SPEC': {
        const speciality = this.practitioners.getSpecialityBySpecId(id);
        return speciality && [speciality, speciality.specialityName];
      }
      case 'PRACT': {
        const practitioner = this.practitioners.getPractByPractId(id);
        return practitioner && [practitioner, practitioner.resourceName];
      }
      default:
        return undefined;
    }
  }
}
