import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { SAMPLE_PACKAGES } from './sample-packages';

/** Sample packages; no control of the app leads here. */
@Component({
  selector: 'app-packages',
  imports: [PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'PACKAGES#HEADER#TITLE#OURPACKAGES' | translate">
      <div class="v-stack" lang="en">
        @for (package of packages; track $index) {
          @let shown = package.detail[0];
          <button type="button" class="v-card" [class.v-mist]="$even" (click)="getDetailedPackage()">
            <img alt="" [src]="shown.imageURL" />
            <span class="line">
              <span class="v-strong">{{ package.name[0]['name'] }}</span>
              <bdi class="v-number">{{ shown.packagePrice }}</bdi>
            </span>
          </button>
        }
      </div>
    </app-page>
  `,
  styleUrl: './samples.css',
})
export class PackagesPage {
  private readonly navigation = inject(NavController);
  private readonly route = inject(ActivatedRoute);

  protected readonly packages = SAMPLE_PACKAGES;

  /** Always the same one. */
  protected getDetailedPackage(): void {
    void this.navigation.navigateForward(['package-details'], { relativeTo: this.route.parent });
  }
}
