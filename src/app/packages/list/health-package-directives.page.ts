import { Component } from '@angular/core';

import { PageComponent } from '../../shared/widgets/page.component';

@Component({
  selector: 'app-health-package-directives',
  imports: [PageComponent],
  template: `<app-page heading="" />`,
})
export class HealthPackageDirectivesPage {}
