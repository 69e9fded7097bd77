import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { addIcons } from 'ionicons';
import { calendarOutline, checkmarkCircle, chevronForward, informationCircleOutline } from 'ionicons/icons';

import { PackageCatalogue } from '../../core/master/package-catalogue';
import type { LocalizedText } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Prompts } from '../../shared/prompts/prompts';
import { ApptTimePipe } from '../../shared/pipes/appt-time';
import { ShownPipe } from '../../shared/pipes/moment';
import { OwnOrderPipe } from '../../shared/pipes/own-order';
import { ApptTimePreviewComponent } from '../../shared/widgets/appt-time-preview.component';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';
import { SubjectComponent } from '../../shared/widgets/subject.component';
import type { PackageServiceGroup } from '../data/package-service-groups';
import { modeText, type MyPackage } from './my-package';

export interface PackageServiceChoice {
  type: 'BOOKSUBSERVICE' | 'OPENAPPTDETAIL';
  groupedService: PackageServiceGroup;
}

/** What a group shows: the name and picture of its first service. */
interface ShownService {
  name?: LocalizedText;
  picture?: string;
}

/** The services of a package one after the other: used, booked, to be booked now, or later. */
@Component({
  selector: 'app-package-service',
  imports: [
    ApptTimePipe,
    ApptTimePreviewComponent,
    EmptyStateComponent,
    IonIcon,
    OwnOrderPipe,
    SheetHeaderComponent,
    ShownPipe,
    SubjectComponent,
    TranslatePipe,
  ],
  templateUrl: './package-service.modal.html',
  styleUrl: './package-service.modal.css',
})
export class PackageServiceModal {
  static readonly dialogLabel = 'HEALTHPKG#HEADER#TITLE#SERVICEDETAILS';

  readonly package = input.required<MyPackage>();

  private readonly sheet = inject(IonModalToken);
  private readonly catalogue = inject(PackageCatalogue);
  private readonly prompts = inject(Prompts);

  protected readonly calendarOutline = calendarOutline;
  protected readonly modeText = modeText;
  protected readonly title = PackageServiceModal.dialogLabel;

  constructor() {
    addIcons({ calendarOutline, checkmarkCircle, chevronForward, informationCircleOutline });
  }

  /** A cancelled package only tells what it held. */
  protected isOpen(): boolean {
    const status = this.package().packageStatusFromTab;
    return status === 'A' || status === 'C';
  }

  protected shown({ includedServices, groupName }: PackageServiceGroup): ShownService {
    const concept = this.catalogue.findConcept(this.catalogue.getAllDirectives(), includedServices[0]);
    return {
      name: groupName ?? (concept ? (concept['name'] as LocalizedText) : undefined),
      picture: concept ? (concept._directiveRef?.['imageUrl'] as string | undefined) : undefined,
    };
  }

  protected close(): void {
    void this.sheet.dismiss();
  }

  protected bookSubservice(groupedService: PackageServiceGroup): void {
    this.choose({ type: 'BOOKSUBSERVICE', groupedService });
  }

  protected openAppointmentDetails(groupedService: PackageServiceGroup): void {
    this.choose({ type: 'OPENAPPTDETAIL', groupedService });
  }

  protected showIncludedServices(groupedServices: PackageServiceGroup): void {
    const selectedPackage = this.package().packageInfo;
    void this.prompts.open({ type: 'INCLUDEDSERVICES', groupedServices, selectedPackage });
  }

  private choose(choice: PackageServiceChoice): void {
    void this.sheet.dismiss(choice);
  }
}
