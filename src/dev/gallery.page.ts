import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { SECTIONS } from './sections';

@Component({
  selector: 'app-gallery-page',
  imports: [IonContent, RouterLink],
  template: `
    <ion-content>
      <h1>Gallery</h1>
      @for (section of sections; track section.path) {
        <a class="v-row" [routerLink]="'/' + section.path">{{ section.title }}</a>
      }
    </ion-content>
  `,
})
export class GalleryPage {
  protected readonly sections = SECTIONS;
}
