import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { practitioner } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { BookingEntry } from '../../visits/appointments/booking-entry';
import { LanguageService } from '../../core/language/language.service';
import { MasterDataState } from '../../core/master/master-data.state';
import type { PractitionerProfile, ProfileSection } from '../../core/master/master.types';
import { DrProfileDetailModalComponent } from './dr-profile.modal';

describe('DrProfileDetailModalComponent', () => {
  const dismiss = vi.fn();
  const start = vi.fn();
  const profileOf = (locale: string, ...sections: ProfileSection[]): PractitionerProfile => ({
    personId: 'person-Omar',
    profile: [{ locale, sections }],
  });

  function render(profiles: PractitionerProfile[] | undefined, inputs: object = {}): HTMLElement {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        { provide: IonModalToken, useValue: { dismiss } },
        { provide: BookingEntry, useValue: { start } },
      ],
    });
    vi.spyOn(TestBed.inject(LanguageService), 'getCurrentLanguage').mockReturnValue('en');
    TestBed.inject(MasterDataState).practitionerProfiles = profiles;
    const fixture = TestBed.createComponent(DrProfileDetailModalComponent);
    const drObj = { ...practitioner('Omar', 'CARD'), specialityDesc: 'Cardiologist' };
    for (const [name, value] of Object.entries({ drObj, ...inputs })) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    return fixture.nativeElement as HTMLElement;
  }
  const lines = (sheet: HTMLElement) => Array.from(sheet.querySelectorAll('h3, p'), (line) => line.textContent.trim());

  it.each([
    ['master data without profiles', undefined, ['No profile details yet']],
    ['a profile without sections', [profileOf('en')], ['No profile details yet']],
    ['a profile in another language', [profileOf('ar', { sectionType: 'gallery', title: 'صور' })], []],
    ['a text, and no services to head', [profileOf('en', { sectionType: 'text', title: 'About' })], ['About']],
    ['sections of no known type', [profileOf('en', { title: 'A' }, { sectionType: 'film', title: 'B' })], []],
  ])('with %s', (_, profiles, expected) => {
    expect(lines(render(profiles))).toEqual(['Dr Omar', 'Cardiologist', ...expected]);
  });

  it('shows the sections of the first profile, whatever their letter case, and no script of theirs', () => {
    const first = profileOf(
      'en',
      { sectionType: 'slideShow', content: [{ imageUrl: 'a.jpg' }] },
      { sectionType: 'TEXT', title: 'About', content: '<p onclick="steal()">Kind</p><script>steal()</script>' },
      { sectionType: 'detailedList', title: 'Languages', content: [{ title: 'Arabic', description: 'Native' }] },
      { sectionType: 'Gallery', title: 'Rooms', content: [{ imageUrl: 'b.jpg' }, { imageUrl: 'c.jpg' }] },
    );
    vi.spyOn(console, 'warn').mockReturnValue();
    const sheet = render([first, profileOf('en', { sectionType: 'gallery', title: 'Second' })], {
      subSpecialityList: [{ code: 'V', value: [{ locale: 'en', name: 'Valves' }] }],
    });
    expect(lines(sheet).slice(2).join('|')).toBe(
      'About|Kind|APPT#PRACT#PROFILE#SPECIALIZED#SERVICE|- Valves|Languages|Arabic|Native|Rooms',
    );
    const pictures = Array.from(sheet.querySelectorAll('app-profile-section img'), (img) => img.getAttribute('src'));
    expect(pictures).toEqual(['a.jpg', 'b.jpg', 'c.jpg']);
    expect(sheet.innerHTML).not.toContain('steal');
    expect(sheet.querySelector('ion-button')).toBeNull();
  });

  it('starts a clinic booking from its button, and closes', () => {
    render([], { showBookAppointment: true }).querySelector<HTMLElement>('ion-button')?.click();
    expect(start).toHaveBeenCalledExactlyOnceWith('HOSPITAL');
    expect(dismiss).toHaveBeenCalledExactlyOnceWith();
  });
});
