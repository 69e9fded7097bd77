import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { JsonPipe } from '@angular/common';

import { Steps } from '../../app/core/http/steps';
import type { ConsultationNoteRequest, FormResponseEvent } from '../../app/forms/model/renderer.types';
import { ClinicalFormComponent } from '../../app/forms/renderer/clinicalform.component';
import { PageComponent } from '../../app/shared/widgets/page.component';
import { DEMO_LISTS } from './demo-lists';
import { FORMS } from './entries';

/** One form to fill in, and below it the record that it reports. */
@Component({
  selector: 'app-form-page',
  imports: [ClinicalFormComponent, JsonPipe, PageComponent],
  providers: [DEMO_LISTS, Steps],
  template: `
    <app-page [heading]="entry.title">
      <app-clinicalform
        [params]="params"
        [displayType]="$any(entry.inputs?.['displayType'])"
        [taskAction]="$any(entry.inputs?.['taskAction'])"
        [chatAttachment]="!!entry.inputs?.['chatAttachment']"
        (response)="reported.set($event)"
        (onConsultationNoteOpen)="reported.set($event)"
      />
      @if (reported(); as event) {
        <pre dir="ltr" tabindex="0" aria-label="Record">{{ event | json }}</pre>
      }
    </app-page>
  `,
  styles: `
    pre {
      overflow: auto;
    }
  `,
})
export class FormPage {
  protected readonly entry = FORMS[String(inject(ActivatedRoute).snapshot.params['name'])];
  protected readonly params = this.entry.params();
  protected readonly reported = signal<FormResponseEvent | ConsultationNoteRequest | null>(null);
}
