import { Component, inject, input, output } from '@angular/core';
import type { OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { of } from 'rxjs';

import type { BookingSelections } from '../../core/flows/booking-flow.types';
import type { Practitioner } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { OfferedClinics } from '../../discovery/data/offered-clinics';
import { lastSeen } from '../../discovery/widgets/last-seen';
import { QuickListsComponent } from '../../discovery/widgets/quick-lists.component';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { Load } from '../../shared/widgets/load-state/load';
import { PageComponent } from '../../shared/widgets/page.component';
import type { BookingStepEvent } from './booking-steps';

/** The chosen clinic's doctors and specialities. */
@Component({
  selector: 'app-appt-quick-view',
  imports: [IonButton, PageComponent, QuickListsComponent, SearchFieldComponent, TranslatePipe],
  template: `
    <app-page ownBack [heading]="'FINDDOC#HEADER#TITLE#FINDDOC' | translate" (back)="back.emit()">
      <app-search-field
        [placeholder]="'FINDDOC#SEARCH#PLACEHOLDER#HOME_SEARCH' | translate"
        (searched)="searchText = $event"
      />
      <app-quick-lists
        [recent]="recent"
        [specialities]="specialities"
        [doctors]="doctors"
        [searchText]="searchText"
        (doctorChosen)="close.emit({ event: 'choose', type: 'PRACTITIONER', filter: $event })"
        (specialityChosen)="close.emit({ event: 'choose', type: 'SPECIALITY', filter: $event })"
        (allDoctors)="close.emit({ event: 'move', type: 'PRACTITIONER', filter: $event })"
        (allSpecialities)="openSpecialities()"
      />
      <p class="v-note">
        <span>
          <b>{{ 'FINDDOC#HOME#BOTTOM#TELLUS' | translate }}</b><br />{{ 'FINDDOC#HOME#BOTTOM#SYMPTOMS' | translate }}
        </span>
      </p>
      <footer foot class="v-foot">
        <ion-button class="v-soft" (click)="openSpecialities()">
          {{ 'FINDDOC#BOTTOM#ACTIONBUTTON#CHECK_SYMPTOMS' | translate }}
        </ion-button>
      </footer>
    </app-page>
  `,
  styles: `
    .v-note {
      margin-top: var(--v-space-6);
    }
  `,
})
export class ApptQuickViewComponent implements OnInit {
  readonly selections = input.required<BookingSelections>();
  readonly close = output<BookingStepEvent>();
  readonly back = output();

  private readonly clinics = inject(OfferedClinics);
  protected readonly recent = new Load(
    () => of(lastSeen(this.doctors)),
    () => false,
  );
  protected readonly specialities = new Load(
    () => of(this.clinics.selected(this.selections())?.specialities ?? []),
    () => false,
  );
  protected doctors: Practitioner[] = [];
  protected searchText = '';

  ngOnInit(): void {
    this.doctors = this.clinics.bookable(this.clinics.selected(this.selections())?.practitioners);
    this.recent.load();
    this.specialities.load();
  }

  /** Their list also searches by symptom. */
  protected openSpecialities(): void {
    this.close.emit({ event: 'move', type: 'SPECIALITY', filter: 'ALL' });
  }
}
