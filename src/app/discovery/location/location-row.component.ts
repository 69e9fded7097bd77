import { Component, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { createOutline, locationOutline } from 'ionicons/icons';

import type { PreferredLocation } from '../data/discovery.types';
import { DoctorSearchState } from '../data/doctor-search-state';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { ChooseLocationModalComponent } from './choose-location.modal';

/** The place around which doctors are searched. A tap offers another, which then counts for every search. */
@Component({
  selector: 'app-location-row',
  imports: [IonIcon, IonSpinner, TranslatePipe],
  template: `
    @let isLocating = location().state === 'L';
    <button type="button" [disabled]="isLocating" (click)="openEditLocation()">
      <ion-icon [icon]="icons.locationOutline" aria-hidden="true" />
      @if (location().address; as address) {
        <span class="address" dir="auto">{{ address }}</span>
        <span class="v-hidden">{{ changeLabel | translate }}</span>
      } @else {
        <span class="address">{{ (isLocating ? 'FETCHING#LOCATION#LOADING' : changeLabel) | translate }}</span>
      }
      @if (isLocating) {
        <ion-spinner name="crescent" color="primary" aria-hidden="true" />
      } @else {
        <ion-icon class="edit" [icon]="icons.createOutline" aria-hidden="true" />
      }
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      display: flex;
      align-items: center;
      gap: var(--v-space-2);
      width: 100%;
      min-height: var(--v-target);
      padding: 0;
      border: 0;
      background: none;
      color: var(--v-text-2);
      text-align: start;
    }
    .address {
      min-width: 0;
      overflow-wrap: anywhere;
    }
    ion-icon,
    ion-spinner {
      flex: none;
      width: 22px;
      height: 22px;
    }
    .edit,
    ion-spinner {
      margin-inline-start: auto;
      color: var(--ion-color-primary);
    }
  `,
})
export class LocationRowComponent {
  private readonly sheets = inject(Sheets);
  private readonly values = inject(DoctorSearchState);

  /** Its owner may fill it in while it is shown. */
  readonly location = input.required<PreferredLocation>();
  readonly chosen = output<PreferredLocation>();

  protected readonly icons = { createOutline, locationOutline };
  protected readonly changeLabel = ChooseLocationModalComponent.dialogLabel;

  protected async openEditLocation(): Promise<void> {
    const location = await this.sheets.open<PreferredLocation>(ChooseLocationModalComponent, {}, { dismissible: true });
    if (!location) return;
    this.values.setPreferredLocation(location);
    this.chosen.emit(location);
  }
}
