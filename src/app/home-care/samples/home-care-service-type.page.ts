import { Component } from '@angular/core';

import { PageComponent } from '../../shared/widgets/page.component';

@Component({
  selector: 'app-home-care-service-type',
  imports: [PageComponent],
  template: `<app-page heading="" />`,
})
export class HomeCareServiceTypePage {}
