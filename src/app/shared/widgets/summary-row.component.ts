import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import {
  calendarOutline,
  createOutline,
  locationOutline,
  medkitOutline,
  swapHorizontalOutline,
  ticketOutline,
  videocamOutline,
} from 'ionicons/icons';
import type { LinkedPatient } from '../../core/session/session.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PatientAvatarComponent } from './patient-avatar.component';

/**
 * A small label over its value, which can be a patient. Children marked `picture` stand in place of an icon, those marked
 * `end` after the text.
 */
@Component({
  selector: 'app-summary-row',
  imports: [IonIcon, PatientAvatarComponent, TranslatePipe],
  template: `
    @if (icon(); as icon) {
      <span class="v-icon-square"><ion-icon [name]="icon + '-outline'" aria-hidden="true" /></span>
    }
    @let person = patient();
    @if (person) {
      <app-patient-avatar [image]="person.imageurl || person.imageUrl" [personname]="person.personname" />
    }
    <ng-content select="[picture]" />
    <div class="v-grow">
      <span class="v-small v-quiet">{{ label() | translate }}</span>
      @if (person) {
        <b class="v-strong">{{ person.personname }}</b>
        <span class="v-small v-quiet"
          ><bdi>{{ patientId() ?? person.uhid }}</bdi></span
        >
      }
      <ng-content />
    </div>
    @if (editLabel(); as name) {
      <button type="button" class="v-icon-round" [attr.aria-label]="name | translate" (click)="edit.emit()">
        <ion-icon [name]="editIcon()" aria-hidden="true" />
      </button>
    }
    <ng-content select="[end]" />
  `,
  styles: `
    :host {
      box-sizing: border-box;
    }
  `,
  host: { class: 'v-row' },
})
export class SummaryRowComponent {
  /** Label key. */
  readonly label = input.required<string>();
  readonly icon = input<'calendar' | 'location' | 'videocam' | 'medkit' | 'ticket'>();
  readonly patient = input<Partial<LinkedPatient>>();
  /** The hospital number to show, where it isn't the patient's `uhid`. */
  readonly patientId = input<string>();
  /** Label key of a button that changes the value. */
  readonly editLabel = input<string | false>();
  readonly editIcon = input<'create-outline' | 'swap-horizontal-outline'>('create-outline');
  readonly edit = output();

  constructor() {
    addIcons({
      calendarOutline,
      createOutline,
      locationOutline,
      medkitOutline,
      swapHorizontalOutline,
      ticketOutline,
      videocamOutline,
    });
  }
}
