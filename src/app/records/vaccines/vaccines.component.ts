import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { NavController } from '@ionic/angular/nav-controller';
import { informationCircleOutline } from 'ionicons/icons';

import { VACCINE_DOSE_COLUMNS, VACCINE_TABS } from '../../core/constants/record-screens';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { groupData } from '../../core/util/groups';
import { SAMPLE_SCHEDULE, SAMPLE_VACCINES } from './sample-schedule';
import { DOSE_STATES, GIVEN_AS, type OpenedVaccine, type VaccineRecord } from './vaccine.types';

/** A sample of a vaccination schedule, by age and by vaccine. */
@Component({
  selector: 'app-vaccines',
  imports: [IonIcon, IonLabel, IonSegment, IonSegmentButton, TranslatePipe],
  templateUrl: './vaccines.component.html',
  styleUrl: './vaccines.component.css',
})
export class VaccinesComponent {
  private readonly navigation = inject(NavController);

  protected readonly subTabs = VACCINE_TABS;
  protected readonly selectedTab = signal(VACCINE_TABS[0].path);
  protected readonly ages = groupData(SAMPLE_SCHEDULE, ({ time }) => time);
  protected readonly vaccines = SAMPLE_VACCINES;
  protected readonly givenAs = GIVEN_AS;
  protected readonly states = DOSE_STATES;
  protected readonly informationCircleOutline = informationCircleOutline;

  constructor() {
    const { fragment } = inject(ActivatedRoute);
    fragment.pipe(takeUntilDestroyed()).subscribe(() => this.selectedTab.set(VACCINE_TABS[0].path));
  }

  protected chipsOf({ dosageRecords: { status } }: VaccineRecord) {
    return VACCINE_DOSE_COLUMNS.flatMap((column) => {
      const state = status[column.time];
      return state ? { ...column, ...DOSE_STATES[state] } : [];
    });
  }

  protected goto(drugDetails: VaccineRecord): void {
    const info: OpenedVaccine = { drugDetails };
    void this.navigation.navigateForward('/vaccine-dose-details', { info });
  }
}
