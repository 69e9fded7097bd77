import { Component, afterNextRender, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonTabs } from '@ionic/angular/ion-tabs';
import { KeptPages } from '../../core/navigation/kept-pages';
import { SessionEvents } from '../../core/session/session-events';
import { AppTourStatus } from '../../core/storage/app-tour-status';
import { MAIN_TABS } from '../../core/constants/main-tabs';
import { PermissionService } from '../../core/permissions/permission.service';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { OnUseDirective } from '../../shared/directives/on-use.directive';

/** The tabs' pages above the tab bar. The bar is our own: Ionic's has a fixed height, which cuts large text. */
@Component({
  selector: 'app-tabs',
  imports: [IonTabs, OnUseDirective, TranslatePipe],
  template: `
    <ion-tabs #pages>
      @if (showTabs) {
        <nav data-below-toasts>
          @for (tab of tabs; track tab.id) {
            @let isCurrent = tab.route === currentPage;
            <button
              type="button"
              [id]="'main-tab-' + $index"
              [attr.aria-current]="isCurrent ? 'page' : null"
              [attr.tourstep]="tab.tourConfig?.name"
              (click)="pages.select(tab.route)"
            >
              <span class="picture">
                <i [style.--icon]="'url(' + (isCurrent ? tab.activeIcon : tab.inActiveIcon) + ')'"></i>
                @if (tab.id === 'MAIN_ACCOUNT' && settings.asksForConsent() && !isConsentEnabled()) {
                  <span class="v-dot"></span>
                }
              </span>
              {{ tab.name | translate }}
            </button>
          }
        </nav>
      }
    </ion-tabs>
    @if (enableAppTour && isInFront) {
      <ng-container [appOnUse]="appTour" />
    }
  `,
  styles: `
    nav {
      display: flex;
      padding: 6px var(--v-space-2) max(6px, env(safe-area-inset-bottom));
      border-top: 1px solid var(--ion-tab-bar-border-color);
      background: var(--ion-tab-bar-background);
    }
    button {
      flex: 1;
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 2px;
      min-height: 48px;
      padding: 1px 2px;
      border-radius: var(--v-radius-s);
      background: none;
      color: var(--ion-tab-bar-color);
      font: 600 min(0.8125rem, 6vw) / 1.385 var(--ion-font-family);
      outline-offset: 0;
    }
    [aria-current] {
      color: var(--ion-tab-bar-color-selected);
      font-weight: 700;
    }
    .picture {
      position: relative;
    }
    i {
      display: block;
      width: 26px;
      height: 26px;
      background: currentColor;
      mask: var(--icon) center / contain no-repeat;
    }
    .v-dot {
      top: 0;
      inset-inline-end: -3px;
    }
    @media (min-width: 35em) and (max-height: 480px) {
      nav {
        padding-block: 2px max(2px, env(safe-area-inset-bottom));
      }
      button {
        flex-direction: row;
        justify-content: center;
        gap: var(--v-space-2);
        min-height: var(--v-target);
      }
    }
  `,
})
export class TabsPage {
  private readonly router = inject(Router);
  private readonly tour = inject(AppTourStatus);
  protected readonly settings = inject(ProviderSettings);

  protected readonly tabs = MAIN_TABS.filter(({ enable }) => enable);
  protected readonly isConsentEnabled = toSignal(inject(SessionEvents).consentBehaviourSubject);
  protected currentPage = '';
  protected showTabs = true;
  protected enableAppTour = false;
  /** No page lies above the tabs. */
  protected isInFront = false;
  protected readonly appTour = () => import('./tab-tour/app-tour.component').then((m) => m.AppTourComponent);

  private readonly outlet = viewChild.required(IonTabs);

  constructor() {
    const pages = inject(KeptPages);
    afterNextRender(() => pages.answerSwipes(this.outlet().outlet));
    if (inject(PermissionService).canViewOption('ENABLEAPPTOUR')) {
      this.tour
        .getFirstTimeSignin()
        .pipe(takeUntilDestroyed())
        .subscribe(({ isFirstTime }) => (this.enableAppTour = !!isFirstTime));
    }
    this.handleUrl(this.router.url);
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.handleUrl(event.urlAfterRedirects);
    });
  }

  ionViewWillEnter(): void {
    this.isInFront = true;
    this.handleUrl(this.router.url);
    this.tour.checkFirstTimeLogin();
  }

  ionViewWillLeave(): void {
    this.isInFront = false;
  }

  private handleUrl(url: string): void {
    const [, area, tab, ...deeper] = url.split('?')[0].split('/');
    this.currentPage = tab ?? this.tabs[0].route;
    this.showTabs = !deeper.length && (area === 'app' || !area);
  }
}
