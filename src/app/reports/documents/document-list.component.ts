import { Component, ElementRef, Injector, afterNextRender, effect, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward, cloudUploadOutline, documentTextOutline, ellipsisVertical } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { holdOnPage } from '../../core/ui/centre-in';
import { DocumentsService } from '../../records/data/documents.service';
import type { UploadedDocument } from '../../records/data/records.types';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { DocumentNameComponent } from './document-name.component';

/** Documents under a heading. One that was just uploaded comes into view. */
@Component({
  selector: 'app-document-list',
  imports: [DocumentNameComponent, IonIcon, ListEndDirective, TranslatePipe],
  template: `
    <h2 class="v-section">{{ heading() | translate }}</h2>
    @let shown = built.of(documents());
    <div class="v-card v-rows">
      @for (document of shown.rows; track document.docId) {
        <button type="button" class="v-row" (click)="chosen.emit(document)">
          <span class="v-icon-square">
            <ion-icon aria-hidden="true" [name]="origin() ? 'document-text-outline' : 'cloud-upload-outline'" />
          </span>
          <app-document-name [document]="document" [origin]="origin()" />
          <ion-icon aria-hidden="true" [name]="hasActions() ? 'ellipsis-vertical' : 'chevron-forward'" />
        </button>
      }
    </div>
    <div [appListEnd]="shown.end" (reached)="built.more()"></div>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class DocumentListComponent {
  /** Label key. */
  readonly heading = input.required<string>();
  readonly documents = input.required<readonly UploadedDocument[]>();
  /** "DR": doctors have sent them. */
  readonly origin = input<'DR'>();
  /** A tap offers several steps, and doesn't simply open the document. */
  readonly hasActions = input(true);
  readonly chosen = output<UploadedDocument>();

  protected readonly built = builtRows();

  constructor() {
    addIcons({ chevronForward, cloudUploadOutline, documentTextOutline, ellipsisVertical });
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const injector = inject(Injector);
    const documents = inject(DocumentsService);
    effect(() => {
      const place = this.origin() ? -1 : documents.placeOfAdded(this.documents());
      if (place < 0) return;
      this.built.reach(place);
      afterNextRender(() => void holdOnPage(host.querySelectorAll('.v-row')[place]), { injector });
    });
  }
}
