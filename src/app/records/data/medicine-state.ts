import { Injectable, Pipe, type PipeTransform, inject } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { getMoment } from '../../core/util/dates';
import { ShownPipe } from '../../shared/pipes/moment';
import type { PrescriptionLine } from './records.types';

const NOT_SO = ['', 'n', 'no', 'false', '0', 'null'];
const ONLY_SO = ['yes', 'true'];
/** "2027-04-25", or "25/04/2027" as some servers write it. */
const DAY = /^\d+([-/.])\w+\1\d/;

/** Why a medicine is no longer to be taken, in the server's own words where it has some. Empty for a current one. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'medicineState' })
export class MedicineStatePipe implements PipeTransform {
  private readonly translate = inject(TranslatePipe);
  private readonly shown = inject(ShownPipe);

  transform({ cancelled, stopped, discontinuedDateTime, onHoldDate }: PrescriptionLine): string {
    return (
      this.stateOf('PRESCRIPTION#STATE#CANCELLED', cancelled) ||
      this.stateOf('PRESCRIPTION#STATE#STOPPED', stopped, discontinuedDateTime) ||
      this.stateOf('PRESCRIPTION#STATE#ONHOLD', onHoldDate)
    );
  }

  /** A server tells it by a flag, by its day or in words. */
  private stateOf(label: string, ...given: unknown[]): string {
    const told = given
      .map((value) => String(value ?? '').trim())
      // A day to come only says how long the medicine is to be taken.
      .filter((text) => !NOT_SO.includes(text.toLowerCase()) && !(DAY.test(text) && getMoment(text).isAfter()));
    if (!told.length) return '';
    const words = told.find((text) => /^\p{L}{3}/u.test(text) && !ONLY_SO.includes(text.toLowerCase()));
    const day = told.find((text) => DAY.test(text));
    return words ?? `${this.translate.transform(label)} ${this.shown.transform(day, 'DAY')}`.trim();
  }
}
