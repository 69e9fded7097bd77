import { Component } from '@angular/core';

import { PageComponent } from '../../shared/widgets/page.component';

@Component({
  selector: 'app-about-home-care',
  imports: [PageComponent],
  template: `<app-page heading="" />`,
})
export class AboutHomeCarePage {}
