import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, output, signal } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { ellipsisVertical } from 'ionicons/icons';
import { Subject } from 'rxjs';

import { LanguageService } from '../../core/language/language.service';
import { PatientAvatarComponent } from '../widgets/patient-avatar.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** A linked patient, or a facility or practitioner as a page has prepared it. */
export interface PatientCardInfo {
  imageUrl?: string | null;
  imageurl?: string | null;
  personname?: string;
  title?: string;
  subTitle?: string;
  summary?: string;
  relationshiptype?: string;
  uhid?: string;
  count?: number;
  highlight?: boolean;
  somePatHighlighted?: boolean;
  isCardBorder?: boolean;
  /** "facility" makes the picture square. */
  type?: string;
}

export interface PatientCardAction<Info> {
  data: Info;
  type: 'MORE' | 'SWAP';
}

const PLACEHOLDER = './assets/icon/user_grey.svg';

/** One patient as a tile, a list card, the outline of one to come, or a plain row. */
@Component({
  selector: 'app-patient-card',
  imports: [IonIcon, IonSkeletonText, NgTemplateOutlet, PatientAvatarComponent, TranslatePipe],
  templateUrl: './patient-card.component.html',
  styleUrl: './patient-card.component.css',
})
export class PatientCardComponent<Info extends PatientCardInfo = PatientCardInfo> {
  readonly info = input<Info | null>();
  /** A picture in place of the record's. */
  readonly url = input<string | null>();
  /** Its initials in place of the record's picture. */
  readonly name = input<string | null>();
  readonly view = input<'CARD' | 'LIST' | 'EMPTY' | 'ITEM'>('CARD');
  readonly type = input<'PATIENT' | 'FACILITY'>();
  readonly moreAction = input<'MORE' | 'SWAP' | 'NONE'>('MORE');
  /** Label keys of the lines above the name and above the row. */
  readonly headerText = input<string>();
  readonly forText = input<string>();
  /** "inner-card", "less-padding", "space-below". */
  readonly addclass = input('');

  /** The card is a button only where a page listens to it. */
  protected readonly taps = new Subject<Info>();
  readonly complete = outputFromObservable(this.taps);
  readonly openAction = output<PatientCardAction<Info>>();

  protected readonly comma = inject(LanguageService).getComma();
  protected readonly placeholder = PLACEHOLDER;
  protected readonly broken = signal<string | null>(null);

  constructor() {
    addIcons({ ellipsisVertical });
  }

  /** Nothing when initials are to be shown. Read anew each time: a new photo is written into the record. */
  protected picture(): string | null {
    if (!this.url() && this.name()) return null;
    const address = this.url() || this.info()?.imageUrl || this.info()?.imageurl;
    return address && address !== this.broken() ? address : PLACEHOLDER;
  }
}
