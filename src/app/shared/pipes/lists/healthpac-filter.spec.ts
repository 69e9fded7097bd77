import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PACKAGE_FILTERS } from '../../../core/constants/rules';
import { HealthpacFilterPipe, type PackageFilter } from './healthpac-filter';

const pipe = new HealthpacFilterPipe();

describe('healthpacFilter', () => {
  const option = (change: PackageFilter['options'][number]) => ({ selected: true, ...change });
  const ages = { minAttribute: 'minAge', maxAttribute: 'maxAge' };

  it.each<[string, Omit<PackageFilter, 'type'>, Record<string, unknown>, boolean]>([
    ['in', { selection: 'in', attribute: 'gender', options: [option({ filter: ['A', 'M'] })] }, { gender: 'M' }, true],
    ['in, no value', { selection: 'in', attribute: 'gender', options: [option({ filter: ['A'] })] }, {}, false],
    ['nin, no value', { selection: 'nin', attribute: 'kind', options: [option({ filter: ['PROMO'] })] }, {}, true],
    [
      'compare',
      {
        selection: 'compare',
        attribute: 'facilities',
        options: [option({ filter: ['1'] }), option({ filter: ['2'] })],
      },
      { facilities: ['2', '3'] },
      true,
    ],
    ['compare, no value', { selection: 'compare', attribute: 'x', options: [option({ filter: ['1'] })] }, {}, false],
    [
      'child as its first choice',
      {
        selection: 'child',
        attribute: 'kind',
        options: [option({ filter: ['PROMO'], selection: 'nin' }), option({ filter: ['PROMO'], selection: 'in' })],
      },
      { kind: 'PROMO' },
      false,
    ],
    [
      'overlapping range',
      { selection: 'range', attribute: ages, options: [option({ range: { min: 30, max: 40 } })] },
      { minAge: 35, maxAge: 60 },
      true,
    ],
    [
      'touching range',
      { selection: 'range', attribute: ages, options: [option({ range: { min: 30, max: 40 } })] },
      { minAge: 40, maxAge: 60 },
      false,
    ],
    [
      'range over all choices',
      {
        selection: 'range',
        attribute: ages,
        options: [option({ range: { min: 0, max: 10 } }), option({ range: { min: 50, max: 60 } })],
      },
      { minAge: 20, maxAge: 30 },
      true,
    ],
  ])('%s', (_, filter, _filterValues, passes) => {
    expect(pipe.transform([{ _filterValues }], [{ type: 'any', ...filter }], true)).toHaveLength(passes ? 1 : 0);
  });

  it('in its older form, filters by gender and age', () => {
    const filters: PackageFilter[] = [
      { type: 'gender', options: [option({ key: 'F' }), { key: 'M', selected: false }] },
      { type: 'age', options: [option({ range: { min: 0, max: 40 } })] },
    ];
    const packages = [
      {},
      { filters: { gender: 'A', minAge: 40, maxAge: 60 } },
      { filters: { gender: 'F', minAge: 41, maxAge: 60 } },
      { filters: { gender: 'M', minAge: 0, maxAge: 5 } },
      { filters: { gender: 'F' } },
    ];
    expect(pipe.transform(packages, filters)).toEqual([packages[0], packages[1], packages[4]]);
  });

  it('a screen follows a choice ticked in place as soon as the marker changes', () => {
    @Component({
      imports: [HealthpacFilterPipe],
      template: `@for (item of packages | healthpacFilter: filters : true : marker; track item.name) {
        {{ item.name }}
      }`,
    })
    class PackagesComponent {
      packages = [
        { name: 'Women', _filterValues: { gender: 'F' } },
        { name: 'Heart', _filterValues: { gender: 'A' } },
      ];
      filters = structuredClone(PACKAGE_FILTERS);
      marker = 1;
    }
    const fixture = TestBed.createComponent(PackagesComponent);
    const screen = fixture.componentInstance;
    const shown = () => {
      fixture.changeDetectorRef.markForCheck();
      fixture.detectChanges();
      return (fixture.nativeElement as HTMLElement).textContent.trim().split(/\s+/);
    };
    expect(shown()).toEqual(['Women', 'Heart']);
    screen.filters.find(({ type }) => type === 'gender')!.options[0].selected = true;
    screen.marker++;
    expect(shown()).toEqual(['Heart']);
  });
});
