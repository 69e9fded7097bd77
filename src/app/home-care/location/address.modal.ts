import { Component, type OnInit, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

/** Asks for the door or the building, which no map knows. Closes with it, or with nothing. */
@Component({
  selector: 'app-home-care-address-modal',
  imports: [IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="heading" (closed)="close()" />
    <form class="v-sheet-body" (submit)="$event.preventDefault(); confirm()">
      <p class="v-small">
        <span class="v-quiet">{{ 'HMECARE_ADR_MODAL#LABEL#SERV_LOC' | translate }}</span>
        <bdi class="place">{{ serviceLocation() }}</bdi>
      </p>
      <label>
        <span class="in-label">{{ 'HMECARE_ADR_MODAL#LABEL#DOORNO_BUILDING_NAME' | translate }}</span>
        <span class="in-field">
          <input
            #field
            class="in-text"
            type="text"
            enterkeyhint="done"
            autocomplete="off"
            required
            [value]="text()"
            [placeholder]="'HMECARE_ADR_MODAL#PLACEHOLDER#ENTER_HERE' | translate"
            (input)="text.set(field.value)"
          />
        </span>
      </label>
      <ion-button expand="block" [disabled]="!text().trim()" (click)="confirm()">{{
        'HMECARE_ADR_MODAL#ACTION#BUTTON#CONTINUE' | translate
      }}</ion-button>
    </form>
  `,
  styles: `
    .place {
      display: block;
      overflow-wrap: anywhere;
    }
  `,
})
export class HomeCareAddressModalComponent implements OnInit {
  static readonly dialogLabel = 'HMECARE_ADR_MODAL#HEADER#ENTER_COMP_ADDR';

  private readonly sheet = inject(IonModalToken);

  readonly serviceLocation = input('');
  readonly region = input('');

  protected readonly heading = HomeCareAddressModalComponent.dialogLabel;
  protected readonly text = signal('');

  ngOnInit(): void {
    this.text.set(this.region());
  }

  protected confirm(): void {
    if (this.text().trim()) this.close(this.text().trim());
  }

  protected close(doorNo?: string): void {
    void this.sheet.dismiss(doorNo);
  }
}
