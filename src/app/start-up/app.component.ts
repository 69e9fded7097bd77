import { NgComponentOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { HomeSkeletonComponent } from './home-skeleton.component';
import { LiveNotifications } from './live-notifications';
import { KeepPagesDirective } from '../core/navigation/keep-pages.directive';
import { PageStack } from '../core/navigation/page-stack';
import { ScreenLanguage } from './screen-language';
import { StartUpGate } from './start-up-gate';

/** Splash, then the outline of the home page, then the pages. */
@Component({
  selector: 'app-root',
  imports: [HomeSkeletonComponent, IonApp, IonRouterOutlet, KeepPagesDirective, NgComponentOutlet],
  template: `
    <ion-app>
      <ng-container
        *ngComponentOutlet="
          notifications.popup();
          inputs: { alert: notifications.alert(), dismiss: notifications.dismiss }
        "
      />
      <div class="v-column" [class.v-coming]="pages.isComing()">
        @if (gate.appLoaded() && !pages.isSeen()) {
          <app-home-skeleton />
        }
        @if (pages.startRoute()) {
          <ion-router-outlet
            appKeepPages
            [attr.dir]="direction()"
            [style.opacity]="pages.isRebuilding() ? 0 : null"
            (stackWillChange)="pages.entering($event.enteringView.id)"
            (stackDidChange)="pages.entered()"
          />
        }
      </div>
    </ion-app>
  `,
})
export class AppComponent {
  protected readonly gate = inject(StartUpGate);
  protected readonly pages = inject(PageStack);
  protected readonly notifications = inject(LiveNotifications);
  protected readonly direction = inject(ScreenLanguage).direction;
}
