import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

import { SLIDER_OPTIONS } from '../../core/constants/slides';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { SlidesComponent } from '../../shared/widgets/slides.component';
import { HomeCareResolver } from '../data/home-care-flow.store';

/**
 * What home care is, in the provider's words and pictures. A booking that begins here begins anew.
 * No page opens it yet.
 */
@Component({
  selector: 'app-about-home-care',
  imports: [IonButton, PageComponent, SlidesComponent, TranslatePipe],
  template: `
    <app-page ownBack [heading]="'hdr_home_health_care_services' | translate" (back)="goBack()">
      @if (slides.length) {
        <app-slides [options]="slideOptions" [pager]="true">
          @for (slide of slides; track $index) {
            <img alt="" [src]="slide.imageUrl" />
          }
        </app-slides>
      }
      <div class="about v-markup" [innerHTML]="content | translate: 'LANGARRAY' : 'packageContent'"></div>
      <footer foot class="v-foot">
        <ion-button (click)="bookHomeCareAppt()">{{ 'HOMECARESERVICE#ACTION#BOOK_NEW_APPT' | translate }}</ion-button>
      </footer>
    </app-page>
  `,
  styles: `
    img {
      width: 100%;
      aspect-ratio: 2;
      border-radius: var(--v-radius-l);
      object-fit: cover;
    }
    .about {
      margin-top: var(--v-space-5);
    }
    .about ::ng-deep :is(p, ul) {
      margin-block: 0 var(--v-space-4);
    }
  `,
})
export class AboutHomeCarePage {
  private readonly navigation = inject(NavController);

  private readonly homecare = inject(ProviderSettings).getHomecareConfig();
  protected readonly slides = listOrNone(this.homecare?.homeCareSlides);
  protected readonly content = listOrNone(this.homecare?.aboutHomeCare);
  protected readonly slideOptions = SLIDER_OPTIONS.HEADER;

  constructor() {
    inject(HomeCareResolver).clearStoredResources();
  }

  protected goBack(): void {
    void this.navigation.navigateBack('/app');
  }

  protected bookHomeCareAppt(): void {
    void this.navigation.navigateForward('/home-care-service-location');
  }
}

function listOrNone<Entry>(value: Entry[] | object | undefined): Entry[] {
  return Array.isArray(value) ? value : [];
}
