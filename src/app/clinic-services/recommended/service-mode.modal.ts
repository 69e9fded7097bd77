import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { PACKAGE_MODE_OPTIONS } from '../../core/constants/options';
import { PermissionService } from '../../core/permissions/permission.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

const TITLE = 'MODE#OF#SERVICE#MODAL#SELECT#MODE#OF#SERVICE';

/** Where the services are to be given. At home they are arranged by phone. Closes with "CLINIC" or nothing. */
@Component({
  selector: 'app-service-mode-modal',
  imports: [IonButton, IonIcon, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="title" (closed)="close()" />
    <div class="v-sheet-body in-options in-custom_radio" role="radiogroup" [attr.aria-label]="title | translate">
      @for (mode of modes; track mode.value) {
        <label class="in-option" [class.in-chosen]="mode.value === selectedAppointmentType()">
          <input
            type="radio"
            name="mode-of-service"
            [disabled]="mode.value === 'HOMECARE'"
            [attr.aria-describedby]="mode.value === 'HOMECARE' ? 'home-by-phone' : null"
            [checked]="mode.value === selectedAppointmentType()"
            (change)="selectedAppointmentType.set(mode.value)"
          />
          <ion-icon [src]="mode.icon" aria-hidden="true" />
          {{ mode.name | translate }}
        </label>
      }
    </div>
    @if (hasHome) {
      <p id="home-by-phone" class="v-sheet-body v-small v-quiet">{{ 'DRSRVLIST#HOMECARE#BYPHONE' | translate }}</p>
    }
    <div class="v-sheet-actions">
      <ion-button [disabled]="!selectedAppointmentType()" (click)="close(selectedAppointmentType())">{{
        'HHC#CONSENT#BUTTON#CONTINUE' | translate
      }}</ion-button>
    </div>
  `,
  styles: `
    ion-icon {
      flex: none;
      font-size: 28px;
    }
  `,
})
export class ServiceModeModalComponent {
  static readonly dialogLabel = TITLE;

  private readonly sheet = inject(IonModalToken);
  private readonly permission = inject(PermissionService);

  protected readonly title = TITLE;
  protected readonly modes = PACKAGE_MODE_OPTIONS.filter(
    ({ value }) => !this.permission.canViewOption(`DISABLE${value}OPTION`),
  );
  protected readonly selectedAppointmentType = signal(this.modes.find(({ value }) => value === 'CLINIC')?.value);
  protected readonly hasHome = this.modes.some(({ value }) => value === 'HOMECARE');

  protected close(mode?: string): void {
    void this.sheet.dismiss(mode);
  }
}
