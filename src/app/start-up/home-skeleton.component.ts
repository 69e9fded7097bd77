import { Component } from '@angular/core';

/** The outline of the home page, until pages can show. */
@Component({
  selector: 'app-home-skeleton',
  template: `
    <header>
      <i class="round"></i>
      <span><i class="line"></i><i class="line short"></i></span>
      <i class="round small"></i>
    </header>
    <i class="banner"></i>
    @for (section of [1, 2, 3]; track section) {
      <i class="line title"></i>
      <div class="tiles"><i></i><i></i></div>
    }
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
      padding: calc(10px + env(safe-area-inset-top)) var(--v-margin) 0;
      overflow: hidden;
    }
    i {
      display: block;
      background: var(--v-mist-2);
      animation: v-pulse 1.6s ease-in-out infinite alternate;
    }
    header {
      display: flex;
      align-items: center;
      gap: var(--v-space-3);
      min-height: 48px;
    }
    header > span {
      flex: 1;
      display: grid;
      gap: var(--v-space-2);
    }
    .round {
      width: 48px;
      height: 48px;
      border-radius: 50%;
    }
    .round.small {
      width: 40px;
      height: 40px;
    }
    .line {
      width: 60%;
      height: 14px;
      border-radius: 7px;
    }
    .short {
      width: 50%;
    }
    .banner {
      height: min(50vw, 220px);
      margin: var(--v-space-6) 0;
      border-radius: var(--v-radius-l);
    }
    .title {
      width: 40%;
      margin-bottom: var(--v-space-3);
    }
    .tiles {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--v-space-3);
      margin-bottom: var(--v-space-6);
    }
    .tiles i {
      width: 100%;
      max-height: 200px;
      aspect-ratio: 1;
      border-radius: var(--v-radius-l);
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class HomeSkeletonComponent {}
