import { Component, inject } from '@angular/core';
import { documentTextOutline } from 'ionicons/icons';

import { type RequestDetailItem, SERVICE_REQUEST_DETAIL_TEMPLATES } from '../../core/constants/request-layouts';
import { NavParams } from '../../core/navigation/nav-params';
import { PermissionService } from '../../core/permissions/permission.service';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { OnUseDirective } from '../../shared/directives/on-use.directive';
import { DayPipe, ShownPipe } from '../../shared/pipes/moment';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { SummaryRowComponent } from '../../shared/widgets/summary-row.component';
import { staticMapUrl } from './static-map-url';
import { CASE_TITLES, type ServiceCase } from './samples/cases';
import type { ServiceRequest } from './service-request.types';

/** One request, as the list hands it over. */
@Component({
  selector: 'app-service-request-detail',
  imports: [DayPipe, EmptyStateComponent, OnUseDirective, PageComponent, ShownPipe, SummaryRowComponent, TranslatePipe],
  template: `
    <app-page [heading]="title | translate">
      @if (!service && !serviceCase) {
        <app-empty-state text="NO_DATA_FOUND_TITLE" [icon]="emptyIcon" />
      }
      @if (serviceCase) {
        <ng-container [appOnUse]="stages" [inputs]="{ service: serviceCase }" />
      }
      @if (template) {
        <!-- Without a control, only this lets the keyboard scroll the page. -->
        <div role="region" tabindex="0" [attr.aria-label]="title | translate">
          @for (group of template; track group.group) {
            <h2 class="v-section">{{ group.label | translate }}</h2>
            <div class="v-card v-rows">
              @for (row of group.list; track row.label) {
                <app-summary-row [label]="row.label">
                  <b class="v-strong">
                    @if (row.labelValue) {
                      {{ row.value | translate }}
                    } @else if (row.dateForm) {
                      <bdi>{{ textOf(row) | shown: row.dateForm }}</bdi>
                    } @else {
                      <bdi>{{ (row.isDay ? (textOf(row) | day) : textOf(row)) || '-' }}</bdi>
                    }
                  </b>
                </app-summary-row>
              }
            </div>
          }
          @if (mapUrl) {
            <h2 class="v-section">{{ 'MYSERVICEDTL#SUB#TITLE#LOCATION' | translate }}</h2>
            <div class="v-card map">
              <img
                #map
                [src]="mapUrl"
                [alt]="'MYSERVICEDTL#SUB#TITLE#LOCATION' | translate"
                (error)="map.hidden = true"
              />
            </div>
          }
        </div>
      }
    </app-page>
  `,
  styles: `
    .v-section:first-child {
      margin-top: calc(-1 * var(--v-space-2));
    }
    .v-card + .v-section {
      margin-top: var(--v-space-3);
    }
    .v-rows app-summary-row + app-summary-row::before {
      inset-inline-start: var(--v-space-4);
    }
    .map {
      padding: 0;
      aspect-ratio: 2;
      background: var(--v-mist);
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
})
export class ServiceRequestDetailPage {
  protected service: ServiceRequest | undefined;
  /** In the layout for requests and complaints, whose cases are samples. */
  protected serviceCase: ServiceCase | undefined;
  protected readonly template;
  protected readonly mapUrl: string | undefined;
  protected readonly title: string;
  protected readonly stages = () => import('./samples/case-stages.component').then((file) => file.CaseStagesComponent);
  protected readonly emptyIcon = documentTextOutline;

  constructor() {
    const handedOver = inject(NavParams).take<{ service?: ServiceRequest | ServiceCase }>()?.service;
    if (inject(PermissionService).canViewOption('ENABLEREQUESTCOMPLAINT')) {
      this.serviceCase = handedOver as ServiceCase | undefined;
    } else {
      this.service = handedOver as ServiceRequest | undefined;
    }
    this.title = this.serviceCase ? CASE_TITLES[this.serviceCase.serType] : 'MYSERVICEDTL#HEADER#TITLE#MYSERVICES';
    const { reqType = '', reqBody } = this.service ?? {};
    this.template = Object.hasOwn(SERVICE_REQUEST_DETAIL_TEMPLATES, reqType)
      ? SERVICE_REQUEST_DETAIL_TEMPLATES[reqType]
      : undefined;
    if (reqType === 'SOS' && reqBody?.location) {
      this.mapUrl = staticMapUrl(reqBody.location, inject(ProviderSettings).getMapApiKey());
    }
  }

  protected textOf({ value, parent }: RequestDetailItem): string {
    const record = (parent ? this.service : this.service?.reqBody) as Record<string, unknown> | undefined;
    const text = String(record?.[value] ?? '');
    // Some servers send a price of 0 as text.
    return Number(text) === 0 ? '' : text;
  }
}
