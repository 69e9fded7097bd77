import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

export interface TourAnswer {
  showTour: boolean;
}

/** Offers the tour of the home page. */
@Component({
  selector: 'app-show-app-tour',
  imports: [IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header heading="APPTOUR#MODAL#TITLE#LABEL" (closed)="skipAppTour()" />
    <section class="v-notice">
      <img class="flip-rtl" alt="" src="./assets/icon/walkthrough.svg" width="240" height="180" />
      <p>{{ 'APPTOUR#MODAL#MESSAGE#LABEL' | translate }}</p>
    </section>
    <footer class="v-sheet-actions">
      <ion-button expand="block" (click)="startAppTour()">{{ 'APPTOUR#MODAL#BUTTON#START' | translate }}</ion-button>
      <ion-button expand="block" fill="outline" (click)="skipAppTour()">
        {{ 'APPTOUR#MODAL#BUTTON#SKIP' | translate }}
      </ion-button>
    </footer>
  `,
  styles: `
    section {
      margin-top: var(--v-space-4);
    }
  `,
})
export class ShowAppTourComponent {
  static readonly dialogLabel = 'APPTOUR#MODAL#TITLE#LABEL';

  private readonly sheet = inject(IonModalToken);

  protected startAppTour(): void {
    this.close({ showTour: true });
  }

  protected skipAppTour(): void {
    this.close({ showTour: false });
  }

  private close(answer: TourAnswer): void {
    void this.sheet.dismiss(answer);
  }
}
