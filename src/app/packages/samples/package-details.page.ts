import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { addIcons } from 'ionicons';
import { squareOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { PageComponent } from '../../shared/widgets/page.component';
import { PackageBookModalComponent } from './package-book.modal';
import { PackageConfirmModalComponent } from './package-confirm.modal';
import { SAMPLE_PACKAGES, type SampleBooking } from './sample-packages';

/** One sample package. Its booking ends with the form: nothing is sent or kept. */
@Component({
  selector: 'app-package-details',
  imports: [IonButton, IonIcon, IonLabel, IonSegment, IonSegmentButton, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="name">
      <div lang="en">
        <img alt="" [src]="detail.imageURL" />
        <p class="line">
          <span>Tests: {{ package.tests ?? 3 }}, Consultations: {{ package.consultations ?? 1 }}</span>
          <bdi class="v-heading v-number">{{ detail.packagePrice }}</bdi>
        </p>
        <section>
          <h2>{{ 'PACKAGE_DETAILS#CONTENT#HEADER#ABOUTTHEPACKAGE' | translate }}</h2>
          <p>
            <bdi>{{ package.about }}</bdi>
          </p>
        </section>
        <ion-segment [value]="segment()" (ionChange)="segment.set($any($event.detail.value))">
          <ion-segment-button value="on"><ion-label>Inclusions</ion-label></ion-segment-button>
          <ion-segment-button value="off"><ion-label>Guidelines</ion-label></ion-segment-button>
        </ion-segment>
        @if (segment() === 'on') {
          <h2 class="v-strong">INVESTIGATIONS</h2>
          <div class="v-markup" [innerHTML]="detail.packageContent"></div>
        } @else {
          <p>
            <bdi>{{ package.about }}</bdi>
          </p>
        }
      </div>
      <div foot class="v-foot">
        <ion-button (click)="bookPackage()">
          <ion-icon slot="start" name="square-outline" aria-hidden="true" />
          {{ 'PACKAGE_DETAILS#FOOTER#BUTTON#BOOKNOW' | translate }}
        </ion-button>
      </div>
    </app-page>
  `,
  styleUrl: './samples.css',
})
export class PackageDetailsPage {
  private readonly sheets = inject(Sheets);

  protected readonly package = SAMPLE_PACKAGES[0];
  protected readonly name = String(this.package.name[0]['name']);
  protected readonly detail = this.package.detail[0];
  /** "on": what it includes; "off": the guidelines. */
  protected readonly segment = signal<'off' | 'on'>('on');

  constructor() {
    addIcons({ squareOutline });
  }

  protected async bookPackage(): Promise<void> {
    const bookPackages: SampleBooking = { packageName: this.name, packagePrice: this.detail.packagePrice };
    const options = { label: this.name, dismissible: true };
    const inputs = { bookPackages, showButtons: true };
    const booking = await this.sheets.open<SampleBooking>(PackageBookModalComponent, inputs, options);
    if (booking) await this.sheets.open(PackageConfirmModalComponent, { bookPackages: booking }, options);
  }
}
