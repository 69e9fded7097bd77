import { Injectable, inject } from '@angular/core';
import { filter, switchMap } from 'rxjs';
import { orNothing } from '../../core/http/empty-error';
import { LanguageService } from '../../core/language/language.service';
import { LanguageChoice } from '../../shared/language/language-choice';
import { ExternalProfileService, generateUpdateProfileParams } from '../../core/requests/external-profile.service';

/** Switches to the other language, and tells the external provider. Not the page's work: the switch ends the page. */
@Injectable({ providedIn: 'root' })
export class LanguageSwitch {
  private readonly language = inject(LanguageService);
  private readonly languages = inject(LanguageChoice);
  private readonly profiles = inject(ExternalProfileService);

  switchLanguage(): void {
    const locale = this.languages.switchLanguage()?.localeCode;
    if (!locale) return;
    this.profiles
      .getLatestProfile()
      .pipe(
        // Another language may have been chosen while the profile was asked for.
        filter(() => locale === this.language.getCurrentLanguage()),
        filter((profile) => !!profile),
        switchMap((profile) => {
          const update = generateUpdateProfileParams(profile, { locale });
          return this.profiles.updateUserProfile(update, profile.username, true, true, 'LANGUAGE');
        }),
        orNothing(),
      )
      .subscribe();
  }
}
