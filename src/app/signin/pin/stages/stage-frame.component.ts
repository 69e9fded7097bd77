import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { LineIconComponent } from '../../../shared/widgets/line-icon.component';
import { AuthSceneComponent } from '../../widgets/auth-scene.component';

/** Picture and title, the stage's entries, and the forward button; links go beside it with `slot="links"`. */
@Component({
  selector: 'app-stage-frame',
  imports: [AuthSceneComponent, LineIconComponent, TranslatePipe],
  template: `
    <form novalidate (submit)="$event.preventDefault(); forward.emit()">
      <app-auth-scene [picture]="picture()" />
      <h1 data-below-toasts>{{ heading() | translate }}</h1>
      <div class="v-stack"><ng-content /></div>
      <div class="go" data-below-toasts>
        <div class="links"><ng-content select="[slot=links]" /></div>
        <button type="submit" [attr.aria-label]="'SELECT_PAT#ACTION#BUTTON#CONTINUE' | translate">
          <app-line-icon name="forward" />
        </button>
      </div>
    </form>
  `,
  styles: `
    :host {
      display: contents;
    }
    form {
      display: flex;
      flex-direction: column;
    }
    h1 {
      padding-block: var(--v-space-6) var(--v-space-4);
    }
    .go {
      display: flex;
      align-items: center;
      gap: var(--v-space-3);
      margin-top: var(--v-space-5);
    }
    .links {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      column-gap: var(--v-space-5);
      min-width: 0;
    }
    button {
      display: grid;
      flex: none;
      place-items: center;
      width: 64px;
      height: 64px;
      padding: 0;
      border-radius: 50%;
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-size: 28px;
      transition: background var(--v-fast) var(--v-ease);
    }
    button:active {
      background: var(--ion-color-primary-shade);
    }
    /* A phone on its side */
    @media (min-width: 35em) and (max-height: 480px) {
      h1 {
        padding-block: 0 var(--v-space-2);
      }
      .v-stack {
        gap: var(--v-space-2);
      }
      .go {
        margin-top: var(--v-space-2);
      }
      button {
        width: 48px;
        height: 48px;
      }
    }
  `,
})
export class StageFrameComponent {
  readonly picture = input.required<string>();
  /** Label key. */
  readonly heading = input.required<string>();
  readonly forward = output();
}
