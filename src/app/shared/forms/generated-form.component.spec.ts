import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type FormControl, ReactiveFormsModule, Validators } from '@angular/forms';

import { provideMemoryStore } from '../../../testing/memory-store';
import { Sheets } from '../../core/ui/sheets';
import { Choosers } from '../inputs/choosers';
import { CustomInputGroupComponent } from '../inputs/input-group.component';
import { FormBuilderService, findControl, findSpec, sortByOrder } from './form-builder.service';
import type { ControlSpec, FormDefinition } from './form-definition';
import { GeneratedFormComponent } from './generated-form.component';

const INSURERS = [
  { code: 'R', desc: 'Rimal' },
  { code: 'S', desc: 'Sahel' },
];
const OPTIONS = { name: 'desc', value: 'code' };
const only = (code: string) => ({ section: { gender: { code } } });
const field = (name: string, rest: Partial<ControlSpec> = {}): ControlSpec => ({ type: 'control', name, ...rest });

const definition = (): FormDefinition => [
  {
    type: 'group',
    name: 'basic',
    validators: { validators: (group) => (group.get('name')?.value === 'nobody' ? { nobody: true } : null) },
    child: [
      field('name', { title: 'Name', validators: [Validators.required], order: 1 }),
      field('passport', { title: 'Passport', input: 'alphanumeric', order: 3 }),
      field('gender', { hide: true, value: 'F' }),
      field('consent', {
        input: 'checkbox',
        value: [{ name: 'Offers', checked: true }],
        radioList: [{ name: 'Offers', checked: true }],
        radioOptions: { name: 'name', value: 'value' },
      }),
      field('insurer', { title: 'Insurer', input: 'search_select', selectList: INSURERS, selectOptions: OPTIONS }),
      field('relationship', {
        title: 'Relationship',
        input: 'relation',
        selectOptions: OPTIONS,
        selectList: [
          { code: 'SEL', desc: 'Self' },
          { code: 'SON', desc: 'Son', controls: only('M') },
          { code: 'MOT', desc: 'Mother', controls: only('F') },
        ],
      }),
    ],
  },
];

@Component({
  imports: [CustomInputGroupComponent, GeneratedFormComponent, ReactiveFormsModule],
  template: `
    <app-generated-form hideSelfRelation idPrefix="X" [form]="form" [definition]="layout" (left)="left.push($event)">
      <ng-template let-entry let-control="control">
        @if (entry.name === 'gender') {
          <p class="extra">{{ control.value }}</p>
        }
      </ng-template>
    </app-generated-form>
    <app-custom-input-group type="button_select" [formControl]="insurer" [selectOptions]="options" />
  `,
})
class HostComponent {
  readonly builder = inject(FormBuilderService);
  readonly layout = definition();
  readonly form = this.builder.generateForm(this.layout);
  readonly insurer = findControl(this.form, 'insurer') as FormControl;
  readonly options = OPTIONS;
  readonly left: string[] = [];
}

describe('a form drawn from its definition', () => {
  const choosers = { chooseEntry: vi.fn() };
  const sheets = { open: vi.fn() };

  async function show() {
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        { provide: Choosers, useValue: choosers },
        { provide: Sheets, useValue: sheets },
      ],
    });
    const fixture = TestBed.createComponent(HostComponent);
    const element = fixture.nativeElement as HTMLElement;
    const redraw = async () => {
      await vi.dynamicImportSettled();
      fixture.detectChanges();
      await fixture.whenStable();
    };
    await redraw();
    const labels = () => [...element.querySelectorAll<HTMLLabelElement>('.in-label')];
    const input = (title: string) => labels().find((label) => label.textContent.includes(title))!.control!;
    return {
      ...fixture.componentInstance,
      element,
      redraw,
      input,
      titles: () => labels().map((label) => label.textContent.replace(/\s/g, '')),
      value: (name: string) => findControl(fixture.componentInstance.form, name)?.value as unknown,
      type: async (title: string, text: string) => {
        (input(title) as HTMLInputElement).value = text;
        input(title).dispatchEvent(new Event('input'));
        input(title).dispatchEvent(new Event('blur'));
        await redraw();
      },
    };
  }

  it('marks what is required, hides what is hidden, and has room for the lines of its host', async () => {
    const { titles, element } = await show();
    expect(titles()).toEqual(['Name*', 'Passport', 'Insurer', 'Relationship']);
    expect(element.querySelector('.extra')!.textContent).toBe('F');
  });

  it('checks controls and group, and names a fault at a field that was left', async () => {
    const { form, type, input, left, element } = await show();
    expect(element.querySelector('.in-error')).toBeNull();
    await type('Name', '');
    expect([left, input('Name').getAttribute('aria-invalid')]).toEqual([['name'], 'true']);
    expect(element.querySelector('.in-error')).not.toBeNull();
    await type('Name', 'nobody');
    expect(form.invalid).toBe(true);
    await type('Name', 'Nora');
    expect(form.valid).toBe(true);
  });

  it('keeps letters and digits of an alphanumeric text', async () => {
    const { type, value } = await show();
    await type('Passport', 'Ab 12-é3');
    expect(value('passport')).toBe('Ab123');
  });

  it('offers the relationships that are open to the gender', async () => {
    const { input, redraw } = await show();
    input('Relationship').click();
    await redraw();
    expect(sheets.open.mock.lastCall![1]).toMatchObject({ choices: [{ text: 'Mother' }] });
  });

  it('takes a written value for no change by the user, and tells of it once at most', async () => {
    const { form, redraw, input } = await show();
    const told = vi.fn();
    form.valueChanges.subscribe(told);
    form.patchValue({ basic: { name: 'Nora', insurer: 'S' } }, { emitEvent: false });
    expect(told).not.toHaveBeenCalled();
    findControl(form, 'name')!.setValue('Sara');
    await redraw();
    expect([told.mock.calls.length, form.dirty]).toEqual([1, false]);
    expect((input('Name') as HTMLInputElement).value).toBe('Sara');
  });

  it('shows in the field what a second input on its control picks, as one change', async () => {
    const { element, insurer, redraw } = await show();
    const told = vi.fn();
    insurer.valueChanges.subscribe(told);
    choosers.chooseEntry.mockResolvedValue(INSURERS[1]);
    element.querySelector<HTMLElement>('.in-button')!.click();
    await redraw();
    expect(told.mock.calls).toEqual([['S']]);
    expect(element.querySelector('#XINSURER')!.textContent).toContain('Sahel');
  });

  it('is reset to fresh start values, each time', async () => {
    const { form, element, type, redraw, value, input } = await show();
    const box = () => element.querySelector<HTMLInputElement>('[type=checkbox]')!;
    for (let round = 0; round < 2; round++) {
      await type('Name', 'Nora');
      Object.assign((value('consent') as object[])[0], { name: 'Changed' });
      box().click();
      await redraw();
      expect(value('consent')).toMatchObject([{ checked: false }]);
      form.reset();
      await redraw();
      expect(form.value).toMatchObject({ basic: { name: '', gender: 'F', consent: [{ name: 'Offers' }] } });
      expect([box().checked, (input('Name') as HTMLInputElement).value, form.touched]).toEqual([true, '', false]);
    }
  });

  it('adds, replaces and removes a control together with its entry', async () => {
    const { form, layout, builder, redraw, titles, type, value } = await show();
    await type('Name', 'Nora');
    await type('Passport', 'A1');
    builder.addControl(form, layout[0], field('visa', { title: 'Visa', order: 2, validators: [Validators.required] }));
    builder.addControl(form, layout[0], field('passport', { title: 'Passport', order: 3 }), 1);
    sortByOrder(layout[0]);
    await redraw();
    expect(titles()).toEqual(['Name*', 'Visa*', 'Passport', 'Insurer', 'Relationship']);
    expect([form.valid, value('name'), value('passport')]).toEqual([false, 'Nora', '']);

    builder.removeControl(form, layout[0], 'visa', 'unknown');
    await redraw();
    expect([form.valid, findSpec(layout, 'visa'), titles().length]).toEqual([true, undefined, 4]);
  });
});
