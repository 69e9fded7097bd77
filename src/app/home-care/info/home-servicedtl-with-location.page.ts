import { Component } from '@angular/core';

import { PageComponent } from '../../shared/widgets/page.component';

@Component({
  selector: 'app-home-servicedtl-with-location',
  imports: [PageComponent],
  template: `<app-page heading="" />`,
})
export class HomeServicedtlWithLocationPage {}
