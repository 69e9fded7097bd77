import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';

import { NavParams } from '../../core/navigation/nav-params';
import { RegistrationMastersService } from '../../core/requests/registration-masters.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { FormBuilderService } from '../../shared/forms/form-builder.service';
import { GeneratedFormComponent } from '../../shared/forms/generated-form.component';
import { fillPlaces } from '../../shared/forms/place-lists';
import { PageComponent } from '../../shared/widgets/page.component';
import { SampleNoteComponent } from '../sample-note.component';
import type { RequestCard } from './my-service-request.page';
import { requestForm } from './samples/request-form';

/** A sample form: what is entered is kept and sent nowhere. */
@Component({
  selector: 'app-my-service-request-form',
  imports: [GeneratedFormComponent, IonButton, PageComponent, SampleNoteComponent, TranslatePipe],
  template: `
    <app-page
      [heading]="selectedService?.name ?? ('MYSERVICES#REQUEST#HEADER#TITLE#NEW#REQUEST#COMPLAINT' | translate)"
    >
      <app-sample-note />
      <app-generated-form disableDefaultDate [form]="serviceForm" [definition]="service" />
      <div foot class="v-foot">
        <ion-button>{{ 'HOMECARE#SERVICE#BUTTON#SUBMIT' | translate }}</ion-button>
      </div>
    </app-page>
  `,
})
export class MyServiceRequestFormPage {
  protected readonly selectedService = inject(NavParams).take<{ selectedService?: RequestCard }>()?.selectedService;
  protected readonly service = requestForm();
  protected readonly serviceForm = inject(FormBuilderService).generateForm(this.service);

  constructor() {
    inject(RegistrationMastersService)
      .getCityDetails()
      .pipe(takeUntilDestroyed())
      .subscribe((rows) => fillPlaces(this.service, rows));
  }
}
