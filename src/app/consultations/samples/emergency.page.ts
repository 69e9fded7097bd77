import { Component } from '@angular/core';

import { PageComponent } from '../../shared/widgets/page.component';

/** Empty; only its address leads here. */
@Component({
  selector: 'app-emergency',
  imports: [PageComponent],
  template: `<app-page heading="emergency" />`,
})
export class EmergencyPage {}
