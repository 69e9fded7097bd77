import type { ComponentFixture } from '@angular/core/testing';
import { By } from '@angular/platform-browser';

import { ListEndDirective } from '../app/shared/directives/list-end.directive';

/** Builds every portion of a list, as scrolling would; jsdom lays nothing out. */
export function buildAllRows(fixture: ComponentFixture<unknown>): void {
  fixture.detectChanges();
  const end = fixture.debugElement.query(By.directive(ListEndDirective)).injector.get(ListEndDirective);
  while (end.appListEnd() !== null) {
    end.reached.emit();
    fixture.detectChanges();
  }
}
