import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { peopleOutline } from 'ionicons/icons';
import type { MasterCode } from '../../../core/master/master.types';
import { SamePage } from '../../../core/navigation/same-page';
import type { DashboardElement } from '../../../core/settings/config.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { Sheets } from '../../../core/ui/sheets';
import { LinkStep } from '../../../family/data/link-step';
import type { HisPatient } from '../../../family/data/link.service';
import { builtRows } from '../../../shared/directives/built-rows';
import { ListEndDirective } from '../../../shared/directives/list-end.directive';
import { AppointmentFilterPipe } from './appointment-filter';
import { EmptyStateComponent } from '../../../shared/widgets/empty-state.component';
import { LoadStateComponent } from '../../../shared/widgets/load-state/load-state.component';
import { PatientAvatarComponent } from '../../../shared/widgets/patient-avatar.component';
import { SubjectComponent } from '../../../shared/widgets/subject.component';
import { DashboardState } from '../dashboard.state';
import { AppointmentsLoader } from '../loaders/appointments';
import { CarePlansLoader } from '../loaders/care-plans';
import { PatientsLoader } from '../loaders/patients';

/** The hospital patients of the account's number who aren't in the family yet. */
@Component({
  selector: 'app-link-card',
  imports: [
    AppointmentFilterPipe,
    EmptyStateComponent,
    IonButton,
    ListEndDirective,
    LoadStateComponent,
    PatientAvatarComponent,
    SubjectComponent,
    TranslatePipe,
  ],
  templateUrl: './link-card.component.html',
  styleUrl: './link-card.component.css',
})
export class LinkCardComponent {
  readonly item = input.required<DashboardElement>();

  protected readonly state = inject(DashboardState);
  protected readonly loader = inject(PatientsLoader);
  private readonly appointments = inject(AppointmentsLoader);
  private readonly carePlans = inject(CarePlansLoader);
  private readonly sheets = inject(Sheets);
  private readonly samePage = inject(SamePage);
  private readonly step = inject(LinkStep);

  protected readonly config = computed(() => this.item().config ?? {});
  protected readonly built = builtRows();
  /** One at a time, from the tap to the answer. */
  protected readonly linking = signal<HisPatient | null>(null);
  protected readonly peopleOutline = peopleOutline;

  protected async openLinkPatient(patient: HisPatient): Promise<void> {
    if (this.linking()) return;
    this.linking.set(patient);
    try {
      const relation = this.step.knownRelation(patient) ?? (await this.askRelation(patient));
      if (!relation) return;
      if (await this.step.link([{ ...patient, relation }])) {
        this.appointments.getUpcomingAppointments(true);
        this.carePlans.getDueCareplans();
      }
      this.loader.getUnlinkedPatients();
    } finally {
      this.linking.set(null);
    }
  }

  private async askRelation(patient: HisPatient): Promise<MasterCode | undefined> {
    const isHere = this.samePage.fromNow();
    const { PatientReltionshipModalComponent: sheet } =
      await import('../../../family/relation/patient-relationship.modal');
    return isHere() ? this.sheets.open<MasterCode>(sheet, { patient }, { dismissible: true }) : undefined;
  }
}
