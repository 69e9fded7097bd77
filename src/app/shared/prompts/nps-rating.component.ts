import { Component, OnInit, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { RATING_OPTIONS } from '../../core/constants/options';
import { CustomInputGroupComponent } from '../inputs/input-group.component';
import type { RadioOptions } from '../inputs/input.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../widgets/sheet-header.component';

export type NpsRatingOutcome =
  { action: 'SKIP' } | { action: 'SUBMIT'; values: { rating: number; comments: string; source: 'ZIVID' } };

/** Asks how a visit went; a poor rating needs a comment. */
@Component({
  selector: 'app-nps-rating',
  imports: [CustomInputGroupComponent, IonButton, ReactiveFormsModule, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header heading="NPSRATING#HEADER#TITLE#RATEUS" (closed)="skip()" />
    <form class="v-sheet-body" [formGroup]="form" (ngSubmit)="submit()">
      <app-custom-input-group
        type="rating"
        addclass="v-centred"
        label="NPSRATING#FORM#LABEL#RATING"
        formControlName="rating"
        [required]="true"
        [radioList]="ratings"
        [radioOptions]="ratingOptions"
        [hasError]="hasError(form.controls.rating)"
      />
      <app-custom-input-group
        type="textarea"
        label="NPSRATING#FORM#LABEL#COMMENTS"
        formControlName="comments"
        [required]="commentsRequired"
        [hasError]="hasError(form.controls.comments)"
      />
      @if (commentsRequired && !form.value.comments) {
        <p class="warning" role="status">
          <img src="./assets/icon/orangeerror.svg" alt="" width="20" height="20" />
          {{ 'NPSRATING#FIELD#COMMENTS#REQUIRED' | translate }}
        </p>
      }
      <footer class="v-sheet-actions v-two">
        <ion-button fill="outline" (click)="skip()">{{ 'NPSRATING#FOOTER#BTN#SKIP' | translate }}</ion-button>
        <ion-button type="submit" [disabled]="form.invalid">
          {{ 'NPSRATING#FOOTER#BTN#SUBMIT' | translate }}
        </ion-button>
      </footer>
    </form>
  `,
  styles: `
    .warning {
      display: flex;
      align-items: center;
      gap: 6px;
      padding-top: var(--v-space-2);
      color: var(--ion-color-warning);
      font: var(--v-type-small);
    }
  `,
})
export class NpsRatingComponent implements OnInit {
  static readonly dialogLabel = 'NPSRATING#HEADER#TITLE#RATEUS';

  /** Ratings up to this one need a comment; none does when it is missing. */
  readonly minRatingMandaroty = input<number | string | null | undefined>(3);

  private readonly sheet = inject(IonModalToken);

  protected readonly ratings = [...RATING_OPTIONS];
  protected readonly ratingOptions: RadioOptions = {
    name: 'name',
    value: 'value',
    image: true,
    selectedicon: 'selectedicon',
    unselectedicon: 'unselectedicon',
  };
  protected readonly form = new FormGroup({
    rating: new FormControl<number | '' | null>(null, Validators.required),
    comments: new FormControl('', { nonNullable: true }),
  });
  protected commentsRequired = false;

  constructor() {
    this.form.controls.rating.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.checkComments());
  }

  ngOnInit(): void {
    this.checkComments();
  }

  protected hasError(control: FormControl): boolean {
    return control.invalid && (control.touched || control.dirty);
  }

  protected skip(): void {
    this.close({ action: 'SKIP' });
  }

  protected submit(): void {
    if (this.form.invalid) return;
    const { rating, comments } = this.form.getRawValue();
    this.close({ action: 'SUBMIT', values: { rating: Number(rating), comments, source: 'ZIVID' } });
  }

  private checkComments(): void {
    const { rating, comments } = this.form.controls;
    this.commentsRequired = !!rating.value && Number(rating.value) <= Number(this.minRatingMandaroty());
    comments.setValidators(this.commentsRequired ? Validators.required : null);
    comments.updateValueAndValidity();
  }

  private close(outcome: NpsRatingOutcome): void {
    void this.sheet.dismiss(outcome);
  }
}
