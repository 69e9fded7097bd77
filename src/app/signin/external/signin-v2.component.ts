import { NgTemplateOutlet } from '@angular/common';
import { Component, ElementRef, Injector, afterNextRender, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { distinctUntilChanged, map } from 'rxjs';
import { WebPages } from '../../core/device/web-pages';
import { focusTitle } from '../../core/navigation/page-focus';
import { fillPlaceholders } from '../../core/translate/label-lookup';
import { takeClickAction, type ClickAction } from '../../core/translate/terms-links';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { LineIconComponent } from '../../shared/widgets/line-icon.component';
import { firstWrong } from '../../shared/inputs/first-wrong';
import { AuthLandingComponent } from '../widgets/auth-landing.component';
import { AuthSceneComponent } from '../widgets/auth-scene.component';
import { FieldMessagesComponent } from '../widgets/field-messages.component';
import { LoadingButtonComponent } from '../widgets/loading-button.component';
import { CodeFlow } from './code-flow';
import { DeviceFlow } from './device-flow';
import { ExternalForms } from './external-forms';
import { ExternalState } from './external-state';
import { PasswordFlow } from './password-flow';
import { ScreenFormComponent } from './screen-form.component';
import { injectScreens, type Screen } from './screens';
import { SignInFlow } from './sign-in-flow';

const LINKED_PAGES: Partial<Record<ClickAction, string>> = {
  TERMS: 'static/tos/',
  PRIVACY: 'static/pp/',
  REFERRAL: 'static/rc/',
  TELETERMS: 'static/tetos/',
};

/** Sign-in and sign-up at the external identity provider: all of the sign-in page that lies below its header. */
@Component({
  selector: 'app-signin-v2',
  imports: [
    AuthLandingComponent,
    AuthSceneComponent,
    FieldMessagesComponent,
    IonContent,
    LineIconComponent,
    LoadingButtonComponent,
    NgTemplateOutlet,
    ScreenFormComponent,
    TranslatePipe,
  ],
  providers: [ExternalForms, ExternalState, CodeFlow, PasswordFlow, DeviceFlow, SignInFlow],
  templateUrl: './signin-v2.component.html',
  styleUrl: './signin-v2.component.css',
  host: { '(click)': 'onClick($event)', '(keydown.enter)': 'onEnter($event)' },
})
export class SigninV2Component {
  readonly state = inject(ExternalState);
  protected readonly signIn = inject(SignInFlow);
  protected readonly translate = inject(TranslatePipe);
  private readonly webPages = inject(WebPages);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly content = viewChild(IonContent);
  private readonly screens = injectScreens();
  private readonly showFirstWrong = firstWrong();

  protected get screen(): Screen | undefined {
    const { currentState, chooseType } = this.state;
    if (currentState === 'LOADING' || currentState === 'APPGRPSIGNIN') return undefined;
    return this.screens[currentState === 'CHOOSE' && chooseType === 'ADMIN' ? 'ADMIN' : currentState];
  }

  constructor() {
    // The control that had the focus goes with its screen.
    this.state.screenShown$
      .pipe(takeUntilDestroyed())
      .subscribe(() => afterNextRender(() => void this.focusScreen(), { injector: this.injector }));
    Object.values(this.screens).forEach(forgetRefusals);
    void this.signIn.checkAppGroupData();
  }

  /** A number or an address keeps its own direction within an Arabic sentence. */
  protected textOf({ text, textValues }: Screen): string {
    const values = Object.entries(textValues?.group.value ?? {});
    const isolated = values.map(([name, value]) => [name, `\u2066${value}\u2069`] as const);
    return fillPlaceholders(this.translate.transform(text), Object.fromEntries(isolated));
  }

  protected submit({ form: { form }, status, submit }: Screen): void {
    if (form.invalid) {
      form.markAllAsTouched();
      this.showFirstWrong();
    } else if (!status.loading) submit();
  }

  protected onClick(event: Event): void {
    const action = takeClickAction(event);
    const path = action && LINKED_PAGES[action];
    if (path) this.webPages.openUrl(path);
  }

  protected onEnter(event: Event): void {
    if (event.target instanceof HTMLInputElement && this.screen) this.submit(this.screen);
    else this.onClick(event);
  }

  /** Nothing in a new content takes the focus before Ionic has drawn it. */
  private async focusScreen(): Promise<void> {
    await this.content()?.getScrollElement();
    focusTitle(this.host);
  }
}

/** What was wrong with an entry is no longer told once its field holds another one. An address has a message of its own. */
function forgetRefusals({ form: { definition, group }, status }: Screen): void {
  for (const { name, hide } of definition[0].child) {
    if (hide) continue;
    // A number is reported again when its field is left.
    const entries = group.get(name)?.valueChanges.pipe(map((value) => JSON.stringify(value)));
    entries?.pipe(distinctUntilChanged()).subscribe(() => {
      status.lastError = null;
      if (name === 'email') status.emailError = null;
    });
  }
}
