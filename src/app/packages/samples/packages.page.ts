import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { filterOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { PageComponent } from '../../shared/widgets/page.component';
import { PackageFilterModalComponent } from '../list/package-filter.modal';
import { SAMPLE_PACKAGES } from './sample-packages';

/** Sample packages; no control of the app leads here. */
@Component({
  selector: 'app-packages',
  imports: [IonIcon, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'PACKAGES#HEADER#TITLE#OURPACKAGES' | translate">
      <button
        bar
        type="button"
        class="v-icon-round"
        [attr.aria-label]="'PACKAGEFILTER#MODAL#TITLE' | translate"
        (click)="applyFilter()"
      >
        <ion-icon name="filter-outline" aria-hidden="true" />
      </button>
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
  private readonly sheets = inject(Sheets);
  private readonly navigation = inject(NavController);
  private readonly route = inject(ActivatedRoute);

  protected readonly packages = SAMPLE_PACKAGES;

  constructor() {
    addIcons({ filterOutline });
  }

  /** The samples have nothing to filter by, so the sheet is empty. */
  protected applyFilter(): void {
    void this.sheets.open(PackageFilterModalComponent, {}, { dismissible: true });
  }

  /** Always the same one. */
  protected getDetailedPackage(): void {
    void this.navigation.navigateForward(['package-details'], { relativeTo: this.route });
  }
}
