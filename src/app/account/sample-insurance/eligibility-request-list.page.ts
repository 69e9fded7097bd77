import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PageComponent } from '../../shared/widgets/page.component';
import { StatusBadgeComponent } from '../../shared/widgets/status-badge.component';
import { FactListComponent } from './fact-list.component';
import { REQUESTS, type RequestKind } from './sample-data';

const TITLES = new Map<unknown, string>([
  ['eligibility', 'Eligibility request'],
  ['pre-authorization', 'Pre-Authorization'],
  ['claims', 'Claims'],
]);

/** One sample request, named by its kind (`page`) and its status (`type`). */
@Component({
  selector: 'app-eligibility-request-list',
  imports: [FactListComponent, IonIcon, PageComponent, StatusBadgeComponent],
  template: `
    <app-page lang="en" [heading]="title()">
      @let shown = request();
      @if (shown?.details; as details) {
        <!-- Without a control, only this lets the keyboard scroll the page. -->
        <section tabindex="0" [attr.aria-label]="title()">
          <div class="v-section">
            <h2>{{ details.heading }}</h2>
            <app-status-badge [status]="shown!.status" />
          </div>
          <app-fact-list class="v-card" [facts]="details.facts" />
          @if (details.rejection) {
            <h2 class="v-section">Rejection Reason</h2>
            <p class="v-card">
              <bdi>{{ details.rejection }}</bdi>
            </p>
          }
          @if (details.attachments) {
            <h2 class="v-section">Attachement</h2>
            <div class="v-card v-rows">
              @for (name of details.attachments; track name) {
                <div class="v-row">
                  <span class="v-icon-square"
                    ><ion-icon src="./assets/icon/insurance/file.svg" aria-hidden="true"
                  /></span>
                  <span class="v-grow v-strong">{{ name }}</span>
                </div>
              }
            </div>
          }
          @if (details.amounts) {
            <h2 class="v-section">Summary of changes</h2>
            <app-fact-list endsInSum class="v-card" [facts]="details.amounts" />
          }
          @if (details.history) {
            <h2 class="v-section">Claim status history</h2>
            <app-fact-list class="v-card" [facts]="details.history" />
          }
        </section>
      }
    </app-page>
  `,
  styleUrl: '../../shared/widgets/sample-page.css',
})
export class EligibilityRequestListPage {
  private readonly params = toSignal(inject(ActivatedRoute).paramMap);
  private readonly page = computed(() => this.params()?.get('page'));

  protected readonly title = computed(() => TITLES.get(this.page()) ?? '');
  protected readonly request = computed(() => {
    const requests = this.title() ? REQUESTS[this.page() as RequestKind] : [];
    return requests.find(({ details }) => details?.type === this.params()?.get('type'));
  });
}
