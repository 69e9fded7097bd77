import { Component, input } from '@angular/core';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { DashboardElementComponent } from './element-base';

/** A tile. Its classes come from the configuration; a "tile" is one whose picture is a scene standing on its edge. */
@Component({
  selector: 'app-card',
  imports: [TranslatePipe],
  template: `
    @if (item().cardBg) {
      <img alt="" [src]="item().cardBg" />
    }
    @if (item().title) {
      <span class="title">{{ item().title | translate }}</span>
    }
    @if (hasSubItems()) {
      <div class="content"><ng-content /></div>
    }
    <ng-content select="[ribbon]" />
  `,
  styleUrl: './card.component.css',
  host: {
    '[class]': 'addClass()',
    '[style]': 'item().style',
    '[attr.tourstep]': 'item().tourStep',
    '(click)': 'handleClick($event)',
  },
})
export class DashboardCardComponent extends DashboardElementComponent {
  readonly addClass = input('');
}
