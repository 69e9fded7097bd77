/*
 * Hosts the steps of the chooser on one page and swaps them by the current view of the store. The
 * store and the availability marks are provided here, so the views share one instance of each and
 * lose it with the page. Going back is first offered to the store, and the page itself is left
 * only when the store says so. After each change of view, tab or chosen symptom the page scrolls
 * to its top and may move the focus to the title.
 */
import { Component, DestroyRef, ElementRef, afterRenderEffect, inject, viewChild } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { LoyaltyConsent } from '../../visits/discounts/loyalty-consent';
import { PageComponent } from '../../shared/widgets/page.component';
import { AvailabilityMarks } from '../availability/availability-marks';
import { ChooserTabsComponent } from './chooser-tabs.component';
import { titleOf } from './chooser-views';
import { ClinicChooserStore } from './clinic-chooser.store';
import { ClinicListComponent } from './clinic-list.component';
import { DoctorClinicsComponent } from './doctor-clinics.component';
import { SearchedDoctorsComponent } from './searched-doctors.component';

/** Clinic, speciality and doctor, one after the other on one page. */
@Component({
  selector: 'app-find-clinic-spec-doc',
  imports: [
    ChooserTabsComponent,
    ClinicListComponent,
    DoctorClinicsComponent,
    PageComponent,
    SearchedDoctorsComponent,
    TranslatePipe,
  ],
  providers: [AvailabilityMarks, ClinicChooserStore],
  template: `
    <app-page ownBack [heading]="titleOf(store.currentView(), store.choosenTab()) | translate" (back)="navBack()">
      @switch (store.currentView()) {
        @case ('CLINICLIST') {
          <app-clinic-list />
        }
        @case ('SPECPRACTTABS') {
          <app-chooser-tabs />
        }
        @case ('PRACTLIST') {
          <app-searched-doctors />
        }
        @case ('PRACTFACLIST') {
          <app-doctor-clinics />
        }
      }
    </app-page>
  `,
})
export class FindClinicSpecDocPage implements ViewWillEnter, ViewWillLeave {
  protected readonly store = inject(ClinicChooserStore);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly titleOf = titleOf;
  /**
   * Required, so reading it before the view exists throws. It is read after rendering and on a
   * tap, never in the constructor itself.
   */
  private readonly frame = viewChild.required(PageComponent);

  constructor() {
    // Both injections need the constructor. The result is dropped, so the page doesn't wait for
    // the consent.
    void inject(LoyaltyConsent).offer('HIDECLINICCONSENTMODAL', inject(DestroyRef));
    // Runs after rendering, when the old button is out of the document and the new title is in it.
    // Earlier, the check of the focus would still find that button.
    afterRenderEffect(() => {
      // The values aren't used: reading them is what makes the effect run again when one changes.
      // Without the third read, choosing a symptom would leave the page scrolled down.
      this.store.currentView();
      this.store.choosenTab();
      this.store.search.symptoms.selected();
      this.beginAtTitle();
    });
  }

  ionViewWillEnter(): void {
    // Ionic keeps a page alive beneath others, so this runs at each return and not just at the
    // first opening.
    this.store.setAppointmentType();
  }

  ionViewWillLeave(): void {
    this.store.forgetDeepLink();
  }

  protected navBack(): void {
    // Any answer but 'LEAVE' means that the page stays, with the store having dealt with the step
    // back.
    if (this.store.navBack() === 'LEAVE') this.frame().leave();
  }

  /** Each view begins as a page of its own would; the button that led to it has gone, and the focus with it. */
  private beginAtTitle(): void {
    void this.frame().content().scrollToTop();
    const title = this.host.querySelector('h1');
    // The body holds the focus when the focused element has been removed. If a search field or
    // another control still has it, the patient isn't pulled away.
    if (!title || document.activeElement !== document.body) return;
    // A heading can't take the focus by itself; -1 allows it from a script and adds no stop for
    // the Tab key.
    title.tabIndex = -1;
    title.focus({ preventScroll: true });
  }
}
