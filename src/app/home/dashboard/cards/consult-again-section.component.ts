import { NgTemplateOutlet } from '@angular/common';
import { Component, type TemplateRef, computed, inject, input } from '@angular/core';
import { medkitOutline } from 'ionicons/icons';
import { HomeCardConsultAgainComponent } from '../../../appointments/recent/consult-again-card.component';
import type { DashboardElement } from '../../../core/settings/config.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { builtRows } from '../../../shared/directives/built-rows';
import { ListEndDirective } from '../../../shared/directives/list-end.directive';
import { AppointmentFilterPipe } from './appointment-filter';
import { GroupByPipe } from '../../../visits/appointments/group-by';
import { EmptyStateComponent } from '../../../shared/widgets/empty-state.component';
import { LoadStateComponent } from '../../../shared/widgets/load-state/load-state.component';
import { SlidesComponent } from '../../../shared/widgets/slides.component';
import { sectionHeading } from '../render/element-rules';
import { DashboardState } from '../dashboard.state';
import { AwaitingLoader } from '../loaders/awaiting';
import { DoctorsLoader } from '../loaders/doctors';

/** The doctors seen before, or the services that wait to be booked, as a list or a slide show. */
@Component({
  selector: 'app-consult-again-section',
  imports: [
    AppointmentFilterPipe,
    EmptyStateComponent,
    GroupByPipe,
    HomeCardConsultAgainComponent,
    ListEndDirective,
    LoadStateComponent,
    NgTemplateOutlet,
    SlidesComponent,
    TranslatePipe,
  ],
  templateUrl: './consult-again-section.component.html',
  // An absent card leaves no gap.
  styles: ':host { display: contents; }',
})
export class ConsultAgainSectionComponent {
  readonly item = input.required<DashboardElement>();
  /** Draws the element's own header. */
  readonly header = input.required<TemplateRef<unknown>>();

  private readonly state = inject(DashboardState);
  private readonly doctors = inject(DoctorsLoader);
  private readonly awaiting = inject(AwaitingLoader);
  protected readonly config = computed(() => this.item().config ?? {});
  protected readonly heading = computed(() => sectionHeading(this.item()));
  protected readonly built = builtRows();
  protected readonly medkitOutline = medkitOutline;

  protected source() {
    const { viewType } = this.config();
    // "CARD" is the name of the usual view on every card.
    const view = viewType === 'CARD' ? undefined : viewType;
    if (this.config().type === 'AWAITINGLISTAPPTS') {
      return {
        list: this.state.actionsList,
        load: this.awaiting.services,
        isOffered: true,
        failedText: 'LOADSTATE#FAILED',
        viewType: view || 'AWAITINGLISTAPPTS',
      };
    }
    return {
      list: this.state.recentlyConsultAppts,
      load: this.doctors.visits,
      isOffered: this.doctors.isOffered,
      failedText: 'RECENT#CONS#ERROR#NOTLOADED',
      viewType: view || 'HOMECARDCONSULTAGAIN',
    };
  }
}
