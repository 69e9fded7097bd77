import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { call, callOutline } from 'ionicons/icons';

import { Phone } from '../../core/device/phone';
import { LanguageService } from '../../core/language/language.service';
import type { Facility } from '../../core/master/master.types';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';
import { textIn } from './facility-profile';

const EMERGENCY = 'EMR';

/** The numbers of a clinic. */
@Component({
  selector: 'app-contact-detail-modal',
  imports: [IonIcon, SheetHeaderComponent],
  template: `
    <app-sheet-header [heading]="hospitalName()" (closed)="sheet.dismiss()" />
    <div class="v-card v-rows">
      @for (entry of hospital().directory; track $index) {
        <button type="button" class="v-row" (click)="phone.initCall(entry.number)">
          <span class="v-icon-square" [class.emergency]="entry.type === emergency">
            <ion-icon [icon]="entry.type === emergency ? call : callOutline" aria-hidden="true" />
          </span>
          <span class="v-grow">
            <span class="v-small v-quiet">{{ textIn(currentalang, entry.contact) }}</span>
            <bdi class="v-strong" dir="ltr">{{ entry.number }}</bdi>
          </span>
        </button>
      }
    </div>
  `,
  styles: `
    .v-card {
      margin-top: var(--v-space-3);
    }
    .emergency {
      background: var(--v-danger-bg);
      color: var(--ion-color-danger);
    }
    bdi {
      align-self: flex-start;
    }
  `,
})
export class ContactDetailModal {
  readonly hospital = input.required<Facility>();

  protected readonly sheet = inject(IonModalToken);
  protected readonly phone = inject(Phone);

  protected readonly currentalang = inject(LanguageService).getCurrentLanguage();
  protected readonly hospitalName = computed(() => textIn(this.currentalang, this.hospital().facilityName));
  protected readonly textIn = textIn;
  protected readonly emergency = EMERGENCY;
  protected readonly call = call;
  protected readonly callOutline = callOutline;
}
