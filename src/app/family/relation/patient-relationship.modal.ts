import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import type { MasterCode } from '../../core/master/master.types';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';
import type { HisPatient } from '../data/link.service';
import { RelationListComponent } from './relation-list.component';

/** Asks what a hospital patient is to the account's holder, from the whole list. Closes with a `MasterCode`. */
@Component({
  selector: 'app-patient-reltionship-modal',
  imports: [IonButton, RelationListComponent, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header heading="FIND_PAT#RELATE#TITLE#RELATIONSHIP" (closed)="sheet.dismiss()" />
    <app-relation-list
      [name]="patient().patientName"
      [image]="patient().imageurl"
      [number]="patient().patientId"
      [relations]="relations"
      [(selected)]="selectedRelation"
    />
    <div class="v-sheet-actions v-in-sight">
      <ion-button (click)="sheet.dismiss(selectedRelation())">
        {{ 'FIND_PAT#RELATE#BUTTON#CONTINUE' | translate }}
      </ion-button>
    </div>
  `,
})
export class PatientReltionshipModalComponent {
  static readonly dialogLabel = 'FIND_PAT#RELATE#TITLE#RELATIONSHIP';

  protected readonly sheet = inject(IonModalToken);

  readonly patient = input.required<HisPatient>();

  protected readonly relations = inject(ProviderSettings).getRelationship();
  protected readonly selectedRelation = signal<MasterCode | undefined>(undefined);
}
