import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { documentTextOutline, imageOutline, playCircleOutline } from 'ionicons/icons';

import { Pictures } from '../../core/device/pictures';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { FULL_SCREEN, Sheets } from '../../core/ui/sheets';
import type { AttachedFile, AttachmentGroup } from '../../records/data/records.types';
import { OpenDocument } from '../open-document';

type Kind = AttachmentGroup['type'];

const KINDS: Record<Kind, { name: string; icon: string }> = {
  images: { name: 'REPORT#ATTACHMENT#PICTURE', icon: imageOutline },
  video: { name: 'REPORT#ATTACHMENT#VIDEO', icon: playCircleOutline },
  document: { name: 'REPORT#ATTACHMENT#DOCUMENT', icon: documentTextOutline },
};

/** Pictures, videos and documents that belong to a report. */
@Component({
  selector: 'app-report-attachments',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (files().length) {
      <h2>{{ 'lbl_report_attachment' | translate }}</h2>
      <p class="v-small v-quiet">{{ 'lbl_report_attachment_warning' | translate }}</p>
      <ul>
        @for (one of files(); track $index) {
          <li>
            <button type="button" (click)="open(one.type, one.file)">
              <span class="thumb">
                @if (one.file.thumb; as thumb) {
                  <img alt="" loading="lazy" [src]="thumb" />
                } @else {
                  <ion-icon [icon]="one.kind.icon" aria-hidden="true" />
                }
              </span>
              <span class="v-caption">{{ one.kind.name | translate }} {{ one.number | translate: 'NUMBERS' }}</span>
            </button>
          </li>
        }
      </ul>
    }
  `,
  styleUrl: './report-attachments.component.css',
})
export class ReportAttachmentsComponent {
  readonly groups = input<AttachmentGroup[]>();
  /** Names a document that is saved. */
  readonly patientId = input.required<string>();

  private readonly pictures = inject(Pictures);
  private readonly sheets = inject(Sheets);
  private readonly documents = inject(OpenDocument);

  /** Where there are several of a kind, they are counted. */
  protected readonly files = computed(() => {
    const all = (this.groups() ?? []).flatMap(({ type, files }) =>
      (files ?? []).map((file) => ({ type: kindOf(type, file), file })),
    );
    return all.map((one, index) => {
      const same = all.filter(({ type }) => type === one.type);
      return {
        ...one,
        kind: KINDS[one.type],
        number: same.length > 1 ? same.indexOf(all[index]) + 1 : '',
      };
    });
  });

  protected async open(type: Kind, { image = '', url = '', pdf }: AttachedFile): Promise<void> {
    if (type === 'images') return this.pictures.previewImage(image || url);
    if (type === 'video') {
      const { VideoModal } = await import('./video.modal');
      return void this.sheets.open(VideoModal, { url }, FULL_SCREEN);
    }
    await this.documents.open({ url: pdf || url, patientId: this.patientId() });
  }
}

/** Some servers name a group in their own way: "IMAGE". */
function kindOf(type: string, { image }: AttachedFile): Kind {
  return type in KINDS ? (type as Kind) : image ? 'images' : 'document';
}
