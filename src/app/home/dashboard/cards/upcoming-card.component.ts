import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { calendarOutline } from 'ionicons/icons';
import { UpcomingAppointmentPreviewComponent } from '../../../appointments/card/appointment-card.component';
import { AppointmentFilterPipe } from './appointment-filter';
import { GroupByPipe } from '../../../visits/appointments/group-by';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { builtRows } from '../../../shared/directives/built-rows';
import { ListEndDirective } from '../../../shared/directives/list-end.directive';
import { EmptyStateComponent } from '../../../shared/widgets/empty-state.component';
import { LoadStateComponent } from '../../../shared/widgets/load-state/load-state.component';
import { SlidesComponent } from '../../../shared/widgets/slides.component';
import type { DashboardElement } from '../../../core/settings/config.types';
import { sectionHeading } from '../render/element-rules';
import { DashboardState } from '../dashboard.state';
import { AppointmentsLoader } from '../loaders/appointments';

/** The next appointments, as a list or a slide show. The element's header is projected into it. */
@Component({
  selector: 'app-upcoming-card',
  imports: [
    AppointmentFilterPipe,
    EmptyStateComponent,
    GroupByPipe,
    ListEndDirective,
    LoadStateComponent,
    NgTemplateOutlet,
    SlidesComponent,
    TranslatePipe,
    UpcomingAppointmentPreviewComponent,
  ],
  templateUrl: './upcoming-card.component.html',
  styleUrl: './upcoming-card.component.css',
})
export class UpcomingCardComponent {
  readonly item = input.required<DashboardElement>();

  protected readonly state = inject(DashboardState);
  protected readonly loader = inject(AppointmentsLoader);
  protected readonly config = computed(() => this.item().config ?? {});
  protected readonly heading = computed(() => sectionHeading(this.item()));
  /** A configuration need not limit the number of cards. */
  protected readonly built = builtRows();
  protected readonly calendarOutline = calendarOutline;
}
