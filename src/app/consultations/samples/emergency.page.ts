import { Component } from '@angular/core';

import { PageComponent } from '../../shared/widgets/page.component';

/** Empty. No page opens it yet. */
@Component({
  selector: 'app-emergency',
  imports: [PageComponent],
  template: `<app-page heading="emergency" />`,
})
export class EmergencyPage {}
