import { Component } from '@angular/core';

/** A sample of a vaccination schedule. */
@Component({ selector: 'app-vaccines', template: '' })
export class VaccinesComponent {}
