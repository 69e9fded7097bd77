import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { alertCircleOutline, chevronDown } from 'ionicons/icons';

import { HOMECARE_REQUEST_DETAIL_TEMPLATES } from '../../../core/constants/request-layouts';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import type { ShownForm } from '../../../core/util/shown-dates';
import { ShownPipe } from '../../../shared/pipes/moment';
import { SampleNoteComponent } from '../../sample-note.component';
import { CaseActions } from './case-actions';
import type { ServiceCase, ServiceCaseStage } from './cases';

const FORMS: Partial<Record<string, ShownForm>> = { serviceDate: 'DAY', serviceTime: 'TIME' };

/** How far a sample case has come. */
@Component({
  selector: 'app-case-stages',
  imports: [IonButton, IonIcon, SampleNoteComponent, ShownPipe, TranslatePipe],
  template: `
    <app-sample-note />
    <div class="v-stack">
      @for (stage of service().group; track stage.type) {
        <section class="v-card">
          @if (stage.type === 'APPR') {
            <div class="line">
              <span class="v-strong">{{ stage.label }}</span>
              <bdi class="v-small v-quiet">{{ stage.createdOn | shown: 'DAY_AND_TIME' }}</bdi>
            </div>
            <h2>{{ 'MYSERVICEDTL#SUB#TITLE#DETAILS' | translate }}</h2>
            <p class="v-small v-quiet">{{ 'MYSERVICEDTL#SUB#TITLE#ATTACHMENT' | translate }}</p>
            <p class="file v-small" lang="en">
              <ion-icon [icon]="icons.alertCircleOutline" aria-hidden="true" />Approval.pdf
            </p>
            <ion-button class="v-soft" size="small" (click)="actions.choose(service())">
              {{ 'MYSERVICEDTL#BUTTON#TITLE#ACTION' | translate }}
            </ion-button>
          } @else {
            <button type="button" class="line" [attr.aria-expanded]="!!stage.open" (click)="accordian($index)">
              <span class="v-strong">{{ stage.label }}</span>
              <bdi class="v-small v-quiet">{{ stage.createdOn | shown: 'DAY_AND_TIME' }}</bdi>
              <ion-icon [icon]="icons.chevronDown" aria-hidden="true" />
            </button>
            @if (stage.open && stage.type === 'REG') {
              @for (group of template(); track group.group) {
                <h2>{{ group.label | translate }}</h2>
                <dl class="v-price v-small">
                  @for (row of group.list; track row.label) {
                    <div>
                      <dt>{{ row.label | translate }}</dt>
                      <dd>
                        <bdi>{{ textOf(stage, row.value) }}</bdi>
                      </dd>
                    </div>
                  }
                </dl>
              }
            }
          }
        </section>
      }
    </div>
  `,
  styles: `
    .line {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--v-space-3);
      width: 100%;
      min-height: var(--v-target);
      padding: 0;
      border: 0;
      background: none;
      text-align: start;
    }
    .line > .v-strong {
      flex: 1 1 8rem;
    }
    .line > ion-icon {
      transition: rotate var(--v-base);
    }
    [aria-expanded='false'] > ion-icon {
      rotate: -90deg;
    }
    [dir='rtl'] :host [aria-expanded='false'] > ion-icon {
      rotate: 90deg;
    }
    [aria-expanded='true'] > .v-strong,
    h2 {
      color: var(--ion-color-primary);
    }
    h2 {
      padding: var(--v-space-3) 0 var(--v-space-1);
    }
    dd {
      flex: 1 1 7rem;
      text-align: end;
      overflow-wrap: anywhere;
    }
    .file {
      display: flex;
      align-items: center;
      gap: var(--v-space-2);
      min-height: var(--v-target);
    }
    ion-icon {
      flex: none;
      font-size: 20px;
    }
  `,
})
export class CaseStagesComponent {
  readonly service = input.required<ServiceCase>();

  private readonly shown = inject(ShownPipe);

  protected readonly actions = inject(CaseActions);
  protected readonly template = () => HOMECARE_REQUEST_DETAIL_TEMPLATES[this.service().serType];
  protected readonly icons = { alertCircleOutline, chevronDown };

  protected accordian(index: number): void {
    const stage = this.service().group?.[index];
    if (stage) stage.open = !stage.open;
  }

  protected textOf(stage: ServiceCaseStage, field: string): string {
    const value = String(stage[field] ?? '');
    const form = FORMS[field];
    return form ? this.shown.transform(value, form) : value;
  }
}
