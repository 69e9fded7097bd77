import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { cartOutline, checkmarkOutline, printOutline } from 'ionicons/icons';

import { PRESCRIPTION_FIELDS, type PrescriptionField } from '../../core/constants/record-screens';
import { LanguageService } from '../../core/language/language.service';
import { PermissionService } from '../../core/permissions/permission.service';
import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { MeasuredPipe } from '../../shared/pipes/measured';
import { ShownPipe } from '../../shared/pipes/moment';
import { StatusBadgeComponent } from '../../shared/widgets/status-badge.component';
import { MedicineStatePipe } from '../data/medicine-state';
import type { PrescriptionLine } from '../data/records.types';
import { OrderSteps, isPrintable } from './order-steps';

/** One order of medicines: who prescribed what, its way to the printer and to the pharmacy. */
@Component({
  selector: 'app-prescription-order',
  imports: [IonButton, IonIcon, MasterTranslatePipe, MedicineStatePipe, ShownPipe, StatusBadgeComponent, TranslatePipe],
  templateUrl: './prescription-order.component.html',
  styleUrl: './prescription-order.component.css',
})
export class PrescriptionOrderComponent {
  /** In the order in which they are shown; the first stands for all. */
  readonly order = input.required<PrescriptionLine[]>();

  protected readonly comma = inject(LanguageService).getComma();
  private readonly permission = inject(PermissionService);
  private readonly translate = inject(TranslatePipe);
  private readonly measured = inject(MeasuredPipe);
  private readonly shown = inject(ShownPipe);
  protected readonly steps = inject(OrderSteps);

  protected readonly canDownload = !!this.permission.canViewOption('ENBALEPRINTINPRESCRIPTION');
  protected readonly canOrderPrescription = !!this.permission.canViewOption('ORDERPRESCRIPTION');
  protected readonly showBrandName = !!this.permission.canViewOption('SHOWBRANDNAME');
  protected readonly icons = { cartOutline, checkmarkOutline, printOutline };

  protected readonly first = computed(() => this.order()[0]);
  protected readonly isPrintable = computed(() => isPrintable(this.first()));

  /** What is known of the medicine; zero is nothing. */
  protected factsOf(line: PrescriptionLine): { label: string; text: string }[] {
    return PRESCRIPTION_FIELDS.filter(({ attribute }) => line[attribute as keyof PrescriptionLine]).map((field) => ({
      label: field.label,
      text: this.textOf(line, field),
    }));
  }

  private textOf(line: PrescriptionLine, { attribute, type }: PrescriptionField): string {
    const value = line[attribute as keyof PrescriptionLine] as string | number;
    if (type === 'date') return this.shown.transform(value, 'DAY');
    if (type !== 'uom') return String(value);
    return `${this.measured.transform(this.translate.transform(value))} ${line.dosageUomDesc || line.dosageUomCode || ''}`.trim();
  }
}
