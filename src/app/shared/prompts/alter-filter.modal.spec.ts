import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { provideMemoryStore } from '../../../testing/memory-store';
import { AlterFilterComponent } from './alter-filter.modal';

it("answers with the ticks, and leaves the opener's list alone", () => {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), { provide: IonModalToken, useValue: { dismiss } }],
  });
  const fixture = TestBed.createComponent(AlterFilterComponent);
  const filterdata = [{ name: 'Nursing', code: 'N', checked: true }, { name: 'Therapy' }];
  fixture.componentRef.setInput('filterdata', filterdata);
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  element.querySelectorAll('input').forEach((tick) => tick.click());

  element.querySelector('ion-button')?.click();
  expect(dismiss).toHaveBeenLastCalledWith([
    { name: 'Nursing', code: 'N', checked: false },
    { name: 'Therapy', checked: true },
  ]);
  element.querySelector('button')?.click();
  expect(dismiss).toHaveBeenLastCalledWith(undefined);
  expect(filterdata).toEqual([{ name: 'Nursing', code: 'N', checked: true }, { name: 'Therapy' }]);
});
