import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { phonePortraitOutline, trashOutline } from 'ionicons/icons';
import { type Observable, catchError, firstValueFrom, tap, throwError } from 'rxjs';
import { GENERAL_MESSAGE } from '../../core/constants/codes';
import { DeviceInfoService } from '../../core/device/device-info.service';
import { Devices, type RegisteredDevice } from '../../core/device/devices';
import { isRefused } from '../../core/http/failure';
import { FailureNotices } from '../../core/http/failure-notices';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { ActionDirective } from '../../shared/directives/action.directive';
import { FromnowPipe, ShownPipe } from '../../shared/pipes/moment';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { StatusBadgeComponent, type Status } from '../../shared/widgets/status-badge.component';

/** Where the account is signed in. Every device but the one in hand can be removed. */
@Component({
  selector: 'app-my-devices',
  imports: [
    ActionDirective,
    EmptyStateComponent,
    FromnowPipe,
    IonButton,
    IonIcon,
    LoadStateComponent,
    PageComponent,
    ShownPipe,
    StatusBadgeComponent,
    TranslatePipe,
  ],
  template: `
    <app-page [heading]="'MY-DEVICES#HEADER#TITLE#MY_DEVICES' | translate">
      <app-load-state [of]="devices">
        <ul class="v-stack">
          @for (device of devices.value(); track device.device_uuid) {
            <li class="v-card">
              <div class="head">
                <span class="v-icon-square"><ion-icon [src]="iconOf(device)" aria-hidden="true" /></span>
                <p class="v-strong">
                  <bdi>{{ nameOf(device) }}</bdi>
                </p>
                @if (isInHand(device)) {
                  <app-status-badge [status]="inHand" />
                } @else {
                  <ion-button
                    size="small"
                    fill="clear"
                    color="danger"
                    [attr.aria-label]="('MY-DEVICES#ITEM#REMOVE' | translate) + ' ' + nameOf(device)"
                    [appAction]="removeDevice.bind(this, device.device_uuid)"
                  >
                    <ion-icon slot="icon-only" [icon]="icons.trashOutline" aria-hidden="true" />
                  </ion-button>
                }
              </div>
              @if (device.authorized_dttm) {
                <p class="v-small v-quiet">
                  {{ 'MY-DEVICES#ITEM#LINKED_ON' | translate }} :
                  {{ device.authorized_dttm | shown: 'DAY_AND_TIME' }}
                </p>
              }
              @if (device.logged_date_time) {
                <p class="v-small v-quiet">
                  {{ 'MY-DEVICES#ITEM#LAST_USED' | translate }} : {{ device.logged_date_time | fromnow }}
                </p>
              }
            </li>
          }
        </ul>
        <app-empty-state empty [icon]="icons.phonePortraitOutline" text="MY-DEVICES#ITEM#NO_DEVICES" />
      </app-load-state>
    </app-page>
  `,
  styles: `
    ul.v-stack {
      margin: var(--v-space-2) 0 0;
      padding: 0;
      list-style: none;
    }
    .head {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-2) 14px;
      margin-bottom: var(--v-space-3);
    }
    .head p {
      flex: 1 1 4rem;
      overflow-wrap: anywhere;
    }
    .head ion-button {
      width: var(--v-target);
      --padding-start: 0;
      --padding-end: 0;
    }
    ion-button ion-icon {
      font-size: 24px;
    }
  `,
})
export class MyDevicesPage {
  private readonly service = inject(Devices);
  private readonly deviceInfo = inject(DeviceInfoService);
  private readonly failures = inject(FailureNotices);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);

  protected readonly devices = new Load(() => this.service.listDevices());
  protected readonly inHand: Status = { label: 'MY-DEVICES#ITEM#THIS_DEVICE', tone: 'success' };
  protected readonly icons = { phonePortraitOutline, trashOutline };

  constructor() {
    this.devices.load();
  }

  protected async removeDevice(deviceUuid: string): Promise<void> {
    const tell = this.failures.unlessTold();
    const withdrawFailures = this.toasts.failuresUntilNow();
    const isGone = catchError((failure: unknown) => this.unlessListed(deviceUuid, failure));
    try {
      await firstValueFrom(this.service.removeDevices(deviceUuid).pipe(isGone));
    } catch (failure) {
      return tell(GENERAL_MESSAGE, failure);
    }
    withdrawFailures();
    void this.toasts.presentToast(this.translate.transform('MY-DEVICES#MESSAGE#SUCCESS#REMOVED'));
    this.devices.refresh();
  }

  /** A lost answer may hide a removal: only the server knows. */
  private unlessListed(deviceUuid: string, failure: unknown): Observable<unknown> {
    if (isRefused(failure)) return throwError(() => failure);
    return this.service.listDevices().pipe(
      tap((left) => {
        if (left.some(({ device_uuid }) => device_uuid === deviceUuid)) throw failure;
      }),
    );
  }

  protected isInHand({ device_uuid }: RegisteredDevice): boolean {
    return device_uuid === this.deviceInfo.getDeviceInfo()?.uuid;
  }

  protected nameOf({ manufacturer, platform, platform_version }: RegisteredDevice): string {
    return [manufacturer || platform, platform_version].filter(Boolean).join(' ');
  }

  protected iconOf({ platform }: RegisteredDevice): string {
    return platform === 'Android' ? './assets/icon/android.svg' : './assets/icon/apple.svg';
  }
}
