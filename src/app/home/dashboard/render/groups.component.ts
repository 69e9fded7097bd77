import { Component } from '@angular/core';
import { DashboardElementComponent } from './element-base';

/** Holds elements together, without a look of its own. */
@Component({
  selector: 'app-container',
  template: `
    @if (hasSubItems()) {
      <ng-content />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 100%;
      gap: var(--v-space-3);
    }
  `,
})
export class DashboardContainerComponent extends DashboardElementComponent {}

/** Rows in one frame. */
@Component({
  selector: 'app-list',
  template: `
    @if (hasSubItems()) {
      <ng-content />
    }
  `,
  styles: `
    :host {
      display: block;
      margin: var(--home-section, 0);
      padding-inline: var(--v-space-4);
      border: 1px solid var(--ion-border-color);
      border-radius: var(--v-radius-l);
      background: var(--ion-card-background);
      overflow: hidden;
    }
    /* Takes the last row's divider out of sight. */
    :host::after {
      content: '';
      display: block;
      margin-top: -1px;
    }
  `,
  host: { '(click)': 'handleClick($event)' },
})
export class DashboardListComponent extends DashboardElementComponent {}
