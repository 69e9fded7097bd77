import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { DiscoveryApiService } from '../data/discovery-api.service';
import { SymptomSearch } from './symptom-search';

const speciality = (specialityId: string) => ({ specialityId, specialityName: [] });
const symptom = (name: string, ...applicableSpecialities: string[]) => ({
  names: [{ locale: 'en', name }],
  conceptControls: { controls: { applicableSpecialities } },
});

describe('SymptomSearch', () => {
  const asked: { text: string; reply: Subject<object> }[] = [];
  let search: SymptomSearch;

  beforeEach(() => {
    vi.useFakeTimers();
    asked.length = 0;
    const getSymptomsBySearch = (text: string) => {
      const reply = new Subject<object>();
      asked.push({ text, reply });
      return reply;
    };
    TestBed.configureTestingModule({
      providers: [{ provide: DiscoveryApiService, useValue: { getSymptomsBySearch } }],
    });
    const scope = {
      source: () => 'TEST',
      facilityId: () => '10',
      specialities: () => [speciality('EYE'), speciality('FAM'), speciality('FAM')],
    };
    search = TestBed.runInInjectionContext(() => new SymptomSearch(scope));
  });

  const typed = (text: string, ms = 1000) => {
    search.search(text);
    vi.advanceTimersByTime(ms);
  };
  const names = () => search.symptoms()?.map(({ names: [{ name }] }) => name);

  it('asks once, a second after the last change', () => {
    typed('fev', 900);
    typed('feve', 900);
    expect(asked).toEqual([]);
    vi.advanceTimersByTime(100);
    expect(asked.map(({ text }) => text)).toEqual(['feve']);
  });

  it('takes no answer to an older text', () => {
    typed('fev');
    typed('feve');
    asked[1].reply.next({ symptomes: [symptom('new', 'FAM')] });
    asked[0].reply.next({ symptomes: [symptom('old', 'FAM')] });
    expect(names()).toEqual(['new']);
    typed('fe', 0);
    expect(names()).toBeUndefined();
  });

  it('keeps what it found when the next request fails', () => {
    typed('fev');
    asked[0].reply.next({ symptomes: [symptom('Fever', 'FAM'), symptom('Rash', 'DERM')] });
    typed('feve');
    asked[1].reply.error(undefined);
    expect([names(), search.state()]).toEqual([['Fever'], 'failed']);
    typed('fever');
    expect(asked).toHaveLength(3);
  });

  it('is no empty result when it has failed, and can be repeated', () => {
    typed('fev');
    expect(search.state()).toBe('loading');
    asked[0].reply.error(undefined);
    expect(search.state()).toBe('failed');
    search.load();
    vi.advanceTimersByTime(1000);
    asked[1].reply.next({ symptomes: [] });
    expect([asked[1].text, search.state()]).toEqual(['fev', 'empty']);
  });

  it('lists the specialities that treat a symptom once', () => {
    search.choose(symptom('Fever', 'FAM', 'DERM'));
    expect(search.linkedSpecialities().map(({ specialityId }) => specialityId)).toEqual(['FAM']);
  });
});
