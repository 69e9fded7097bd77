import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '../../core/translate/translate.pipe';

const PICTURES: Record<string, string> = { male: 'blue', M: 'blue', female: 'pink', F: 'pink' };

/** The points of the loyalty programme, on a ground by the person's gender. Below them stands what the host adds, and at the end its `[end]`. */
@Component({
  selector: 'app-points-card',
  imports: [TranslatePipe],
  template: `
    @if (picture(); as name) {
      <img class="ground flip-rtl" [src]="'./assets/icon/dureviz/card_' + name + '.svg'" alt="" />
    }
    <img class="sign" src="./assets/icon/dureviz/dureviz_color.svg" alt="" width="44" height="44" />
    <span class="text">
      <span class="v-small">{{ 'DUREVIZ#POINTS#MODAL#AVAILABLEPOINTS' | translate }}</span>
      <ng-content />
    </span>
    <ng-content select="[end]" />
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-2) 14px;
      min-height: 80px;
      padding: var(--v-space-3) var(--v-space-4);
      border-radius: var(--v-radius-l);
      background: var(--ion-card-background);
      box-shadow: inset 0 0 0 1px var(--ion-border-color);
      text-align: start;
      overflow: hidden;
      isolation: isolate;
    }
    .ground {
      position: absolute;
      inset: 0;
      z-index: -1;
      width: 100%;
      height: 100%;
      object-fit: cover;
      object-position: right bottom;
    }
    .sign {
      flex: none;
    }
    .text {
      display: grid;
      flex: 1 1 7rem;
      min-width: 0;
    }
  `,
})
export class PointsCardComponent {
  readonly gender = input<string>();
  protected readonly picture = computed(() => PICTURES[this.gender() ?? '']);
}
