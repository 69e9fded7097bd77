import { Component, type ElementRef, afterRenderEffect, input, output, viewChild } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { centreIn } from '../../core/ui/centre-in';
import { SlidesBackDirective } from '../directives/slides-back.directive';

/**
 * Tabs as underlined words that scroll sideways and stay under the page's bar; its children are the chosen tab's
 * content. For two choices take a segment.
 */
@Component({
  selector: 'app-tab-strip',
  imports: [SlidesBackDirective, TranslatePipe],
  template: `
    <div #strip appSlidesBack role="tablist" [attr.aria-label]="label() | translate">
      @for (tab of tabs(); track tab.label) {
        <button
          type="button"
          role="tab"
          [attr.aria-selected]="tab === selected()"
          [tabIndex]="tab === selected() || ($first && !tabs().includes(selected())) ? 0 : -1"
          (click)="tab === selected() || selectedChange.emit(tab)"
          (keydown)="moveFocus($event, $index)"
        >
          {{ tab.label | translate }}
        </button>
      }
    </div>
    <div role="tabpanel" [attr.aria-label]="selected().label | translate" [attr.aria-busy]="busy()">
      <ng-content />
    </div>
  `,
  styleUrl: './tab-strip.component.css',
})
export class TabStripComponent<Tab extends { label: string }> {
  /** Label key: what the tabs are about, for screen readers. */
  readonly label = input.required<string>();
  /** Any records with a label key. */
  readonly tabs = input.required<readonly Tab[]>();
  /** One of `tabs`, or content that has no tab. */
  readonly selected = input.required<Tab>();
  /** Never for the tab that is selected. */
  readonly selectedChange = output<Tab>();
  /** The content is being loaded. */
  readonly busy = input(false);

  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');

  constructor() {
    afterRenderEffect(() => {
      this.selected();
      const strip = this.strip().nativeElement;
      centreIn(strip, strip.querySelector('[aria-selected=true]'));
    });
  }

  /** Arrows only move the focus, since choosing a tab may send a request. */
  protected moveFocus(event: KeyboardEvent, from: number): void {
    const strip = this.strip().nativeElement;
    const right = strip.closest('[dir=rtl]') ? -1 : 1;
    const targets: Partial<Record<string, number>> = {
      ArrowRight: from + right,
      ArrowLeft: from - right,
      Home: 0,
      End: -1,
    };
    const to = targets[event.key];
    if (to === undefined || event.altKey) return;
    event.preventDefault();
    const buttons = [...strip.querySelectorAll('button')];
    buttons.at(to % buttons.length)?.focus();
  }
}
