import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { ellipsisHorizontal, heartOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { getTime } from '../../../core/util/short-time';
import { ShownPipe } from '../../../shared/pipes/moment';
import { EmptyStateComponent } from '../../../shared/widgets/empty-state.component';
import { SampleNoteComponent } from '../../sample-note.component';
import { CaseActions } from './case-actions';
import { type ServiceCase, sampleCases } from './cases';

const KINDS: Readonly<Record<ServiceCase['serType'], { label: string; icon: string }>> = {
  HCS: { label: 'MYSERVICES#SERVICE#HOMECARESERVICE', icon: './assets/icon/service-req/health.svg' },
  DS: { label: 'MYSERVICES#SERVICE#DISABILITYSERVICE', icon: './assets/icon/service-req/health.svg' },
  COM: { label: 'MYSERVICES#SERVICE#COMPLAINT', icon: './assets/icon/service-req/form-blk.svg' },
  MED: { label: 'MYSERVICES#SERVICE#MEDICATION', icon: './assets/icon/service-req/Medications-blk.svg' },
};

/** The sample cases, in place of the account's requests. */
@Component({
  selector: 'app-case-list',
  imports: [EmptyStateComponent, IonIcon, SampleNoteComponent, ShownPipe, TranslatePipe],
  template: `
    <app-sample-note />
    <ul class="v-stack">
      @for (service of serviceData; track service.serType) {
        @let kind = kinds[service.serType];
        <li class="v-card">
          <div class="head">
            <span class="v-icon-square"><ion-icon [src]="kind.icon" aria-hidden="true" /></span>
            <button type="button" class="open" (click)="openServiceDetail(service)">
              <span class="v-strong">{{ kind.label | translate }}</span>
              <span class="v-small v-quiet">
                {{ 'MYSERVICES#SERVICE#RAISEDON' | translate }}
                <bdi>{{ service.createdOn | shown: 'DAY_AND_TIME' }}</bdi>
              </span>
            </button>
            <button
              type="button"
              class="v-icon-round"
              [attr.aria-label]="('MYSERVICES#ACTIONSHEET#TITLE#ACTIONS' | translate) + ' ' + (kind.label | translate)"
              (click)="actions.choose(service)"
            >
              <ion-icon [icon]="icons.ellipsisHorizontal" aria-hidden="true" />
            </button>
          </div>
          <p class="v-small">
            {{ 'MYSERVICES#SERVICE#FOR' | translate }} <bdi class="v-small-strong">{{ service.createdTo }}</bdi>
          </p>
          @if (service.status) {
            <p class="v-small">
              {{ 'MYSERVICES#SERVICE#STATUS' | translate }} <bdi class="v-small-strong">{{ service.status }}</bdi>
            </p>
          }
          @if (service.updatedOn) {
            <p class="v-small v-quiet">
              {{ 'MYSERVICES#SERVICE#LASTUPDATED' | translate }} <bdi lang="en">{{ getTime(service.updatedOn) }}</bdi>
            </p>
          }
        </li>
      } @empty {
        <app-empty-state
          text="MYSERVICES#NO#SERVICE#NOREQUEST"
          hint="MYSERVICES#RAISE#NEW#SERVICE#REQUEST"
          [icon]="icons.heartOutline"
        />
      }
    </ul>
  `,
  styleUrl: '../open-card.css',
  styles: `
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      position: relative;
    }
    .head {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-2) 14px;
      margin-bottom: var(--v-space-3);
    }
    .open bdi {
      display: inline-block;
    }
  `,
})
export class CaseListComponent {
  private readonly navigation = inject(NavController);

  protected readonly actions = inject(CaseActions);
  protected readonly serviceData = sampleCases();
  protected readonly kinds = KINDS;
  protected readonly icons = { ellipsisHorizontal, heartOutline };
  protected readonly getTime = getTime;

  protected openServiceDetail(service: ServiceCase): void {
    void this.navigation.navigateForward('/my-services/service-request-detail', { info: { service } });
  }
}
