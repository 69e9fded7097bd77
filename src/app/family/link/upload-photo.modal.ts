import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { camera, personOutline } from 'ionicons/icons';

import { Steps } from '../../core/http/steps';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { HisPatient } from '../data/link.service';
import { PatientPhoto } from '../patient-photo';

/** Offers a photo for somebody who is about to be linked. Closes with its link, or with "SKIP". */
@Component({
  selector: 'app-upload-photo-modal',
  imports: [IonButton, IonIcon, TranslatePipe],
  providers: [Steps],
  template: `
    <h2 class="v-title">{{ 'LINKEDPAT#NEWLINK#UPLOAD#MODAL#TITLE' | translate }}</h2>
    <div class="v-sheet-body v-centred">
      <div>
        <p class="v-strong">{{ patient().patientName }}</p>
        <bdi class="v-small v-quiet">{{ patient().patientUhid }}</bdi>
      </div>
      <button type="button" class="v-link" [attr.aria-busy]="isDiableSkip()" (click)="uploadPhoto()">
        <span class="frame" aria-hidden="true">
          <ion-icon [icon]="icons.personOutline" />
          <span class="v-icon-round"><ion-icon [icon]="icons.camera" /></span>
        </span>
        {{ 'LINKEDPAT#NEWLINK#UPLOAD#MODAL#ADDPHOTO' | translate }}
      </button>
      <p class="v-small v-quiet">{{ 'LINKEDPAT#NEWLINK#UPLOAD#MODAL#MSG' | translate }}</p>
    </div>
    <div class="v-sheet-actions v-two">
      <ion-button fill="outline" [disabled]="isDiableSkip()" (click)="continue()">
        {{ 'LINKEDPAT#NEWLINK#UPLOAD#MODAL#ACTION#CANCEL' | translate }}
      </ion-button>
      <ion-button fill="outline" [disabled]="isDiableSkip()" (click)="continue('SKIP')">
        {{ 'LINKEDPAT#NEWLINK#UPLOAD#MODAL#ACTION#SKIP' | translate }}
      </ion-button>
    </div>
  `,
  styles: `
    .v-link {
      flex-direction: column;
      justify-self: center;
      gap: var(--v-space-3);
      border-radius: var(--v-radius-m);
      font: var(--v-type-strong);
    }
    .frame {
      position: relative;
      display: grid;
      place-items: center;
      width: 128px;
      height: 128px;
      border: 2px dashed var(--v-control);
      border-radius: 50%;
      background: var(--v-mist);
      color: var(--v-control);
      font-size: 56px;
    }
    [aria-busy='true'] .frame {
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
    .v-icon-round {
      position: absolute;
      inset-block-end: -4px;
      inset-inline-end: -4px;
      background: var(--ion-color-primary);
      box-shadow: 0 0 0 3px var(--ion-background-color);
      color: var(--ion-color-primary-contrast);
      font-size: 22px;
    }
  `,
})
export class UploadPhotoModalComponent {
  static readonly dialogLabel = 'LINKEDPAT#NEWLINK#UPLOAD#MODAL#TITLE';

  private readonly sheet = inject(IonModalToken);
  private readonly photo = inject(PatientPhoto);
  private readonly steps = inject(Steps);

  readonly patient = input.required<HisPatient>();

  protected readonly icons = { camera, personOutline };
  protected readonly isDiableSkip = computed(() => this.photo.isComing(this.personId()));
  private readonly personId = computed(() => this.patient().personid || this.patient().patientUhid);

  protected async uploadPhoto(): Promise<void> {
    const source = !this.isDiableSkip() && (await this.steps.alone(() => this.photo.chooseSource()));
    if (!source) return;
    // At the foot, the toasts would cover the buttons of the sheet that follows.
    const link = await this.photo.pickImage(source, this.personId(), 'top');
    if (link !== undefined) this.continue(link || 'SKIP');
  }

  protected continue(result?: string): void {
    void this.sheet.dismiss(result);
  }
}
