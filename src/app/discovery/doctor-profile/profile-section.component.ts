import { Component, computed, input } from '@angular/core';

import type { MasterCode, ProfileSection } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { markupDirection } from '../../core/util/markup-direction';
import { SlidesComponent } from '../../shared/widgets/slides.component';

/** One section of a doctor's or a clinic's profile; one of an unknown type shows nothing. */
@Component({
  selector: 'app-profile-section',
  imports: [SlidesComponent, TranslatePipe],
  template: `
    @switch (section().sectionType?.toLowerCase()) {
      @case ('slideshow') {
        <app-slides [pager]="items().length > 1">
          @for (item of items(); track $index) {
            <img class="slide" alt="" [src]="item.imageUrl" />
          }
        </app-slides>
      }
      @case ('text') {
        <h3>{{ section().title }}</h3>
        <div class="prose v-markup" [attr.dir]="direction()" [innerHTML]="html()"></div>
        @if (subSpecialityList().length) {
          <h3 class="services">{{ 'APPT#PRACT#PROFILE#SPECIALIZED#SERVICE' | translate }}</h3>
        }
        @for (entry of subSpecialityList(); track $index) {
          <p>- {{ entry.value | translate: 'LANGARRAY' : 'name' }}</p>
        }
      }
      @case ('detailedlist') {
        <h3>{{ section().title }}</h3>
        <ul>
          @for (item of items(); track $index) {
            <li class="v-row">
              @if (item.avatarURL) {
                <img class="v-avatar" alt="" [src]="item.avatarURL" />
              }
              <div class="v-grow">
                <p class="v-strong">{{ item.title }}</p>
                <p class="v-small v-quiet">{{ item.description }}</p>
              </div>
            </li>
          }
        </ul>
      }
      @case ('gallery') {
        <h3>{{ section().title }}</h3>
        <div class="gallery">
          @for (item of items(); track $index) {
            <img alt="" loading="lazy" [src]="item.imageUrl" />
          }
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      overflow-wrap: anywhere;
    }
    :host(:empty),
    h3:empty {
      display: none;
    }
    h3 {
      margin-bottom: var(--v-space-1);
    }
    .prose {
      color: var(--v-text-2);
    }
    .services {
      margin-top: var(--v-space-5);
    }
    ul {
      margin: 0;
      padding: 0;
    }
    .slide {
      width: 100%;
      aspect-ratio: 16 / 9;
      border-radius: var(--v-radius-l);
      object-fit: cover;
    }
    .gallery {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: var(--v-space-2);
      margin-top: var(--v-space-2);
    }
    .gallery img {
      width: 100%;
      aspect-ratio: 1;
      border-radius: var(--v-radius-s);
      object-fit: cover;
    }
  `,
})
export class ProfileSectionComponent {
  readonly section = input.required<ProfileSection>();
  readonly subSpecialityList = input<MasterCode[]>([]);

  protected readonly items = computed(() => {
    const { content } = this.section();
    return Array.isArray(content) ? content : [];
  });
  /** Cleaned by the binding that shows it. */
  protected readonly html = computed(() => {
    const { content } = this.section();
    return typeof content === 'string' ? content : '';
  });
  protected readonly direction = computed(() => markupDirection(this.html()));
}
