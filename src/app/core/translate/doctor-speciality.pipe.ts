import { Injectable, Pipe, type PipeTransform, inject } from '@angular/core';
import { LanguageService } from '../language/language.service';
import type { Practitioner } from '../master/master.types';
import { Practitioners } from '../master/practitioners';
import { textFor } from './localized-text';

/** The line under a doctor's name; in the form "INFO" what master data says of the doctor comes first. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'doctorSpeciality' })
export class DoctorSpecialityPipe implements PipeTransform {
  private readonly language = inject(LanguageService);
  private readonly practitioners = inject(Practitioners);

  transform(doctor: Practitioner | null | undefined, form?: 'INFO'): string {
    const language = this.language.getCurrentLanguage();
    const info = form && textFor(doctor?.additionalInfo?.info, language, 'name');
    if (info) return info;
    const description = doctor?.specialityDesc;
    if (description && typeof description === 'object') return textFor(description.names, language, 'name') ?? '';
    return this.translatedName(doctor, language) || description || '';
  }

  /** In the place of the English description. */
  private translatedName(doctor: Practitioner | null | undefined, language: string): string | undefined {
    if (language === 'en') return undefined;
    const names = this.practitioners.findSpeciality(doctor?.specialityId)?.specialityName;
    return names?.find(({ locale }) => locale === language)?.name;
  }
}
