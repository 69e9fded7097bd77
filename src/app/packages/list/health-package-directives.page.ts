import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { giftOutline } from 'ionicons/icons';

import type { Directive } from '../../core/master/master.types';
import { NavParams } from '../../core/navigation/nav-params';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { PageComponent } from '../../shared/widgets/page.component';

/** The packages by their groups. */
@Component({
  selector: 'app-health-package-directives',
  imports: [EmptyStateComponent, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'HEALTH_PKG#HEADER#TITLE#LISTPKGS' | translate">
      <ul class="v-stack">
        @for (directive of healthPackages; track directive.code) {
          <li>
            <button type="button" (click)="openPackage(directive)">
              @if (directive['imageUrl']; as picture) {
                <img alt="" [src]="picture" />
              }
              <span class="band">
                <span class="v-heading">{{ directive['name'] | translate: 'LOCALE' : 'name' }}</span>
                <span class="v-small">
                  {{ directive.concepts?.length ?? 0 | translate: 'COUNTED' : 'HEALTHPACK#CONCEPT#COUNT' }}
                </span>
              </span>
            </button>
          </li>
        }
      </ul>
      @if (!healthPackages.length) {
        <app-empty-state [icon]="giftIcon" text="NO_PACKAGE_FOUND_TITLE" />
      }
    </app-page>
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    button {
      display: block;
      width: 100%;
      padding: 0;
      border: 0;
      border-radius: var(--v-radius-l);
      background: var(--v-mist);
      overflow: hidden;
      text-align: start;
    }
    img {
      display: block;
      width: 100%;
      aspect-ratio: 2;
      object-fit: cover;
    }
    .band {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      justify-content: space-between;
      gap: 0 var(--v-space-3);
      padding: var(--v-space-3) var(--v-space-4);
      background: var(--ion-color-primary-shade);
      color: #fff;
      overflow-wrap: anywhere;
    }
  `,
})
export class HealthPackageDirectivesPage {
  private readonly navigation = inject(NavController);

  protected readonly giftIcon = giftOutline;
  protected readonly healthPackages = inject(NavParams).take<{ healthPackages?: Directive[] }>()?.healthPackages ?? [];

  protected openPackage(selectedPackage: Directive): void {
    void this.navigation.navigateForward('/health-package', { info: { selectedPackage } });
  }
}
