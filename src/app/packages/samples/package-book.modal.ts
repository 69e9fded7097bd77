import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';
import type { SampleBooking } from './sample-packages';

/** What to bring along. Closes with the booking once the conditions are accepted. */
@Component({
  selector: 'app-package-book-modal',
  imports: [IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="bookPackages().packageName" (closed)="sheet.dismiss()" />
    <div class="v-sheet-body">
      <p class="v-heading" lang="en">{{ bookPackages().packagePrice }}</p>
      <p>{{ 'BOOK_PACKAGE#INSTRUCTION#LABEL#LIST1' | translate }}</p>
      <p>{{ 'BOOK_PACKAGE#INSTRUCTION#LABEL#LIST2' | translate }}</p>
      <label class="in-option">
        <input type="checkbox" [checked]="isAccepted()" (change)="isAccepted.set($any($event.target).checked)" />
        <span>
          {{ 'BOOK_PACKAGE#CHECKBOX#LABEL#TAG1' | translate }}
          <b>{{ 'BOOK_PACKAGE#CHECKBOX#LABEL#TAG2' | translate }}</b>
          {{ 'BOOK_PACKAGE#CHECKBOX#LABEL#TAG3' | translate }}
        </span>
      </label>
    </div>
    @if (showButtons()) {
      <div class="v-sheet-actions">
        <ion-button [disabled]="!isAccepted()" (click)="sheet.dismiss(bookPackages())">
          {{ 'BOOK_PACKAGE#ACTION#BUTTON#PROCEED' | translate }}
        </ion-button>
      </div>
    }
  `,
  styleUrl: './samples.css',
})
export class PackageBookModalComponent {
  readonly bookPackages = input.required<SampleBooking>();
  readonly showButtons = input(false);

  protected readonly sheet = inject(IonModalToken);
  protected readonly isAccepted = signal(false);
}
