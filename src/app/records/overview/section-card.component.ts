import { LowerCasePipe } from '@angular/common';
import { Component, input } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { SubjectComponent } from '../../shared/widgets/subject.component';
import type { PatientSectionCard } from './patient-section-card';

/**
 * The frame of a card of the overview: its title, the way to all of it, and the four states. Its children are the
 * content, rows mostly:
 *
 *     <app-section-card [card]="this" emptyText="PATIENT#VISIT#NO#DATA">
 *       <div class="v-card v-rows">@for (visit of content.value(); track visit.encounterId) { <button class="v-row">… }</div>
 *     </app-section-card>
 */
@Component({
  selector: 'app-section-card',
  imports: [LoadStateComponent, LowerCasePipe, SubjectComponent, TranslatePipe],
  template: `
    <div class="v-section">
      <h2>{{ card().config().label | translate }}</h2>
      @if (hasLink()) {
        <button type="button" class="v-link" (click)="card().OpenFragment()">
          {{ linkText() | translate }}<app-subject [of]="[card().config().label | translate]" />
        </button>
      }
    </div>
    <app-load-state compact [of]="card().content">
      <ng-content />
      <div loading aria-hidden="true">
        <ng-content select="[loading]">
          <div class="v-card v-rows">
            @for (row of [1, 2]; track row) {
              <div class="v-row">
                <i class="v-icon-square"></i><span class="v-grow"><i></i><i></i></span>
              </div>
            }
          </div>
        </ng-content>
      </div>
      <div empty class="v-card">
        <p class="v-quiet">
          @if (emptyText(); as text) {
            {{ text | translate }}
          } @else {
            {{ 'HEALTHRECORD#SUMMARY#NO' | translate }} {{ card().config().label | translate | lowercase }}
            {{ 'HEALTHRECORD#SUMMARY#FOUND' | translate }}
          }
        </p>
      </div>
    </app-load-state>
  `,
  styles: `
    .v-link {
      margin-inline-start: auto;
      font-weight: 400;
    }
    i {
      background: var(--v-mist-2);
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
    .v-grow > i {
      width: 70%;
      height: 14px;
      margin: 5px 0;
      border-radius: 7px;
    }
    .v-grow > i:first-child {
      width: 40%;
    }
  `,
})
export class SectionCardComponent {
  readonly card = input.required<PatientSectionCard>();
  /** Label keys. Without a text of its own, an empty card says that there is none of what its title names. */
  readonly emptyText = input<string>();
  readonly linkText = input('FINDDOC#HOME#VIEWALL#VIEWALL');
  readonly hasLink = input(true);
}
