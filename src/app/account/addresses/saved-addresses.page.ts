import { Component, inject } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addOutline, ellipsisVertical, locationOutline } from 'ionicons/icons';
import { type Observable, catchError, map, tap, throwError } from 'rxjs';

import { isRefused } from '../../core/http/failure';
import { Steps } from '../../core/http/steps';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { AddressNamePipe } from '../../home-care/data/address-name.pipe';
import { HomeCareService } from '../../home-care/data/home-care.service';
import type { SavedAddress } from '../../home-care/data/home-care.types';
import type { AddressAnswer } from '../../shared/prompts/prompt.types';
import { Prompts } from '../../shared/prompts/prompts';
import { WholeAddressPipe } from '../../shared/pipes/whole-address';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';

type ListedAddress = SavedAddress & { region?: string };

/** Where the patient has visits at home. The map adds an address, or changes one. */
@Component({
  selector: 'app-saved-addresses',
  imports: [
    AddressNamePipe,
    EmptyStateComponent,
    IonButton,
    IonIcon,
    LoadStateComponent,
    PageComponent,
    TranslatePipe,
    WholeAddressPipe,
  ],
  providers: [Steps],
  template: `
    <app-page [heading]="'SAVED#ADDRESS#LABEL#HEADER#TEXT' | translate">
      <app-load-state [of]="addresses">
        <ul class="v-stack">
          @for (address of addresses.value(); track $index) {
            <li>
              <button type="button" class="v-card v-row" aria-haspopup="dialog" (click)="openActions(address)">
                <span class="v-icon-square"><ion-icon [icon]="icons.locationOutline" aria-hidden="true" /></span>
                <span class="v-grow">
                  <span class="v-strong"
                    ><bdi>{{ address.title | addressName }}</bdi></span
                  >
                  <span class="v-small v-quiet"
                    ><bdi>{{ address | wholeAddress }}</bdi></span
                  >
                </span>
                <ion-icon class="v-quiet" [icon]="icons.ellipsisVertical" aria-hidden="true" />
              </button>
            </li>
          }
        </ul>
        <app-empty-state
          empty
          text="SAVED#ADDRESS#LABEL#NO#ADRESS#FOUND"
          hint="SAVED#ADDRESS#LABEL#NO#ADRESS#FOUND#MESSAGE"
          [icon]="icons.locationOutline"
        />
      </app-load-state>
      <div foot class="v-foot">
        <ion-button fill="outline" (click)="addNewAddress()">
          <ion-icon slot="start" [icon]="icons.addOutline" aria-hidden="true" />
          {{ 'SAVED#ADDRESS#LABEL#ADD#NEW#ADDRESS' | translate }}
        </ion-button>
      </div>
    </app-page>
  `,
  styles: `
    ul {
      margin: var(--v-space-2) 0 0;
      padding: 0;
      list-style: none;
    }
    .v-card {
      display: flex;
      padding: var(--v-space-4);
      border: 1px solid var(--ion-border-color);
    }
    .v-grow > span {
      display: block;
      overflow-wrap: anywhere;
    }
    .v-card > ion-icon {
      flex: none;
      font-size: 22px;
    }
  `,
})
export class SavedAddressesPage implements ViewWillEnter {
  private readonly homeCare = inject(HomeCareService);
  private readonly prompts = inject(Prompts);
  private readonly navigation = inject(NavController);
  private readonly steps = inject(Steps);

  protected readonly addresses = new Load(() => this.getAddresses());
  protected readonly icons = { addOutline, ellipsisVertical, locationOutline };

  ionViewWillEnter(): void {
    this.addresses.refresh();
  }

  protected addNewAddress(): void {
    this.openMap({ fromSavedAddresses: true });
  }

  protected async openActions(address: ListedAddress): Promise<void> {
    const answer = await this.prompts.open<AddressAnswer>({ type: 'ONACTIONADDRESS', address });
    if (answer?.edit) this.openMap({ fromSavedAddresses: true, editAddress: address });
    if (answer?.confirm) await this.deleteAddressModal(address);
  }

  private async deleteAddressModal(address: ListedAddress): Promise<void> {
    const answer = await this.prompts.open<AddressAnswer>({ type: 'DELETEADDRESS', address });
    if (answer?.delete) await this.deleteAddress(address);
  }

  private async deleteAddress(address: ListedAddress): Promise<void> {
    const deletion = this.homeCare.updateDeleteAddresses({ ...address, effStatus: 'D' });
    const isGone = catchError((failure: unknown) => this.unlessListed(address, failure));
    if (!(await this.steps.run(deletion.pipe(isGone)))) return;
    const listed = this.addresses.value() ?? [];
    listed.splice(0, Infinity, ...listed.filter(({ keySeq }) => keySeq !== address.keySeq));
  }

  /** A lost answer may hide a deletion: only the server knows. */
  private unlessListed({ keySeq }: ListedAddress, failure: unknown): Observable<unknown> {
    if (isRefused(failure)) return throwError(() => failure);
    return this.homeCare.getAddresses().pipe(
      tap((left) => {
        if (left.some((one) => one.keySeq === keySeq)) throw failure;
      }),
    );
  }

  private openMap(info: object): void {
    void this.navigation.navigateForward('/home-care-service-location', { info });
  }

  private getAddresses() {
    return this.homeCare
      .getAddresses()
      .pipe(map((all) => all.map((address): ListedAddress => ({ ...address, region: address.doorNo }))));
  }
}
