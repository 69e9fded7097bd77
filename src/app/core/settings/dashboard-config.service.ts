import { Injectable, inject } from '@angular/core';
import type { DashboardConfig } from './config.types';
import { LanguageService } from '../language/language.service';
import type { QuickActionConfig } from '../master/master.types';
import { PermissionService } from '../permissions/permission.service';
import type { PermissionCode } from '../permissions/permission.types';
import type { HomeSlide, SlidesByLanguage } from './configuration.types';
import { ProviderSettings } from './provider-settings';

/** What the home dashboard shows, as far as the configuration decides it. */
@Injectable({ providedIn: 'root' })
export class DashboardConfigService {
  private readonly language = inject(LanguageService);
  private readonly permission = inject(PermissionService);
  private readonly settings = inject(ProviderSettings);

  private config: DashboardConfig | undefined;
  private filtered = false;
  private quickActions: QuickActionConfig | undefined;

  setDashboardConfig(config: DashboardConfig): void {
    this.config = config;
    this.filtered = false;
  }

  /** Options that are hidden or not permitted are left out, once for each configuration. */
  getDashboardConfig(): DashboardConfig {
    const content = this.config?.content;
    if (content?.options && !this.filtered) {
      content.options = content.options.filter(
        ({ hide, permission, checkPermission = '' }) =>
          // The provider names the code, which may be one that the app doesn't know.
          !hide && (!permission || this.permission.canViewOption(checkPermission as PermissionCode)),
      );
      this.filtered = true;
    }
    return this.config ?? {};
  }

  getQuickActionOptions(): QuickActionConfig | undefined {
    return this.quickActions;
  }
  setQuickActionOptions(config: QuickActionConfig): void {
    this.quickActions = config;
  }

  getSlidesForHomepage(): HomeSlide[] | null {
    const slides = this.settings.getLanguageSlides();
    return slides ? this.inLanguage(slides) : this.settings.getHomeSlides();
  }
  getSlidesForSpeciality(): HomeSlide[] {
    const slides = this.settings.getSpecialitySlides();
    return slides ? this.inLanguage(slides) : [];
  }

  private inLanguage(slides: SlidesByLanguage): HomeSlide[] {
    if (Array.isArray(slides)) return slides;
    const own = slides[this.language.getCurrentLanguage()];
    return own?.length ? own : (slides['en'] ?? []);
  }
}
