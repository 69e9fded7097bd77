import { Component, computed, inject, input } from '@angular/core';

import type { Practitioner } from '../../../core/master/master.types';
import { PermissionService } from '../../../core/permissions/permission.service';
import { Sheets } from '../../../core/ui/sheets';
import { DrProfileDetailModalComponent } from '../../../discovery/doctor-profile/dr-profile.modal';
import { portraitOf } from '../../../discovery/widgets/portrait';
import { DoctorSpecialityPipe } from '../../../core/translate/doctor-speciality.pipe';
import { LanguageService } from '../../../core/language/language.service';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { visitFee } from '../../../visits/price/doctor-fee';
import { DisplayCurrencyComponent } from '../../../shared/widgets/display-currency.component';
import { SubSpecialitesListComponent } from '../../../shared/widgets/sub-specialites-list.component';
import { SubjectComponent } from '../../../shared/widgets/subject.component';
import { SubSpecialities } from '../../../discovery/data/sub-specialities';

/** The doctor whose times are shown, and what a visit costs. */
@Component({
  selector: 'app-slot-doctor',
  imports: [DisplayCurrencyComponent, DoctorSpecialityPipe, SubjectComponent, TranslatePipe],
  template: `
    @let name = doctor().resourceName | translate: 'LOCALE' : 'name';
    <div class="who">
      <button type="button" class="photo" [attr.aria-label]="name" (click)="openDrProfile()">
        <img class="v-arch" alt="" [src]="portraitOf(doctor())" />
      </button>
      <div class="names">
        <p class="v-strong">{{ name }}</p>
        <p class="v-small v-quiet">
          {{ doctor() | doctorSpeciality: 'INFO' }}
        </p>
      </div>
      @if (!hideProfile) {
        <button type="button" class="v-chip" (click)="openDrProfile()">
          {{ 'FINDDOC#TITLE#LABEL#PROFILE' | translate }}
        </button>
      }
    </div>
    @if (subSpecialitiesList().length) {
      <div class="fields">
        <p class="v-small v-quiet">{{ subSpecialityNames() }}</p>
        <button type="button" class="v-link" (click)="viewSubspeciality()">
          {{ 'SLOTS#PAGE#SUBSPEC#VIEWALL' | translate
          }}<app-subject [of]="['SUBSPECIALITIES#MODAL#TITLE' | translate]" />
        </button>
      </div>
    }
    @if (showPrice && !isInPackage() && (charge() || charge() === 0)) {
      <p class="v-note charge">
        {{ 'APPT#HEADER#HEADER#CC' | translate }}
        <app-display-currency theme="black" [amount]="charge()" />
      </p>
    }
  `,
  styleUrl: './slot-doctor.component.css',
})
export class SlotDoctorComponent {
  private readonly sheets = inject(Sheets);
  private readonly permission = inject(PermissionService);
  private readonly translate = inject(TranslatePipe);
  private readonly subSpecialities = inject(SubSpecialities);

  readonly doctor = input.required<Practitioner>();
  readonly appointmentType = input<string>();
  /** The visit belongs to a package, and costs nothing of its own. */
  readonly isInPackage = input(false);

  protected readonly portraitOf = portraitOf;
  protected readonly hideProfile = this.permission.canViewOption('HIDEDRPROFILE');
  protected readonly showPrice = this.permission.canViewOption('DISPLAYPRICEINFO');
  protected readonly comma = inject(LanguageService).getComma();
  protected readonly charge = computed(() => visitFee(this.doctor(), this.appointmentType()));
  protected readonly subSpecialitiesList = computed(() =>
    this.subSpecialities.of(this.doctor().schedulerControls?.['subSpecialities'] as string[] | undefined),
  );
  protected readonly subSpecialityNames = computed(() =>
    this.subSpecialitiesList()
      .map(({ value }) => this.translate.transform(value, 'LANGARRAY', 'name'))
      .join(this.comma),
  );

  protected openDrProfile(): void {
    const inputs = { drObj: this.doctor(), subSpecialityList: this.subSpecialitiesList() };
    void this.sheets.open(DrProfileDetailModalComponent, inputs, { dismissible: true });
  }

  protected viewSubspeciality(): void {
    void this.sheets.open(SubSpecialitesListComponent, { subSpecialities: this.subSpecialitiesList() });
  }
}
