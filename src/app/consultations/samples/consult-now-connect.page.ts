import { Component, type OnInit, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

import { CrashContext } from '../../core/crash/crash-context';
import type { LinkedPatient } from '../../core/session/session.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { SamplePatientComponent } from './sample-patient.component';

/** A sample of the wait for a doctor; nothing is asked for. No page opens it yet. */
@Component({
  selector: 'app-consult-now-connect',
  imports: [IonButton, PageComponent, SamplePatientComponent, TranslatePipe],
  template: `
    <app-page noBack [heading]="'CONS_NOW_CONNECT#CONTENT#TITLE#CONNECTING' | translate">
      <div class="v-empty">
        <p>{{ 'CONS_NOW_CONNECT#CONTENT#LABEL#CONNECTING_MSG' | translate }}</p>
        <span class="rings"><app-sample-patient [patient]="patient" /></span>
        <p>{{ 'CONS_NOW_CONNECT#CONTENT#LABEL#CONNECTING_REQ_MSG' | translate }}</p>
      </div>
      <footer foot class="v-foot">
        <ion-button fill="outline" (click)="cancelRequest()">
          {{ 'CONS_NOW_CONNECT#ACTIONBUTTON#CANCEL_REQ' | translate }}
        </ion-button>
      </footer>
    </app-page>
  `,
  styles: `
    .rings {
      position: relative;
      margin: 56px;
      font-size: 1.75rem;
    }
    .rings::before,
    .rings::after {
      content: '';
      position: absolute;
      inset: 0;
      border: 2px solid var(--ion-color-primary);
      border-radius: 50%;
      animation: ring 1s ease-out infinite;
    }
    .rings::after {
      animation-delay: 0.3s;
    }
    @keyframes ring {
      to {
        scale: 1.7;
        opacity: 0;
      }
    }
  `,
})
export class ConsultNowConnectPage implements OnInit {
  private readonly crashContext = inject(CrashContext);
  private readonly navigation = inject(NavController);

  readonly selectedPatient = input<LinkedPatient>();
  readonly close = output();

  protected patient?: LinkedPatient;

  ngOnInit(): void {
    this.patient = this.selectedPatient();
  }

  protected cancelRequest(): void {
    this.crashContext.setPatientId(null);
    this.close.emit();
    void this.navigation.navigateBack('/consult-now-pat-select');
  }
}
