import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** The provider and its clinics. */
@Component({
  selector: 'app-contact-us',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'CONTACTUS#HEADER#TITLE#ABOUTUS' | translate" />`,
})
export class ContactUsPage {}
