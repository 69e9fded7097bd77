import type { QuickActionConfig } from '../../src/app/core/master/master.types.ts';
import type { DashboardConfig } from '../../src/app/core/settings/configuration.types.ts';

/** The home page: only elements whose targets the app has. */
export const DASHBOARD: DashboardConfig = {
  header: {
    enable: true,
    type: 'item',
    lines: 'none',
    options: [
      {
        type: 'logo',
        slot: 'start',
        style: {
          height: '32px',
        },
      },
      {
        type: 'label',
        values: [
          {
            type: 'tag',
            tag: 'span',
            value: 'HOME#MOBILE#LABEL#WELCOME',
            translate: 'LABELS',
          },
          {
            type: 'loggedInName',
            default: 'DEFAULT#MOBILE#USER#USERNAME',
          },
        ],
      },
    ],
  },
  content: {
    gradient: true,
    options: [
      {
        type: 'slides',
        bannerCardStyle: {
          'border-radius': '12px',
        },
      },
      {
        type: 'tag',
        tag: 'div',
        checkVisibility: true,
        visiblity: '!isLoggedIn',
        subitems: [
          {
            type: 'button',
            value: 'AUTHLAND#MOBILE#LABEL#SIGNIN',
            click: 'SIGNIN',
            expand: 'block',
            fill: 'solid',
            color: 'primary',
            textColor: 'light',
            shape: 'round',
            size: 'default',
            startIcon: 'log-in-outline',
            endIcon: 'chevron-forward',
            iconColor: 'light',
          },
        ],
      },
      {
        type: 'row',
        nowrap: false,
        subitems: [
          {
            type: 'col',
            size: 6,
            subitems: [
              {
                type: 'card',
                title: 'HOME#CARD#TITLE#FIND_DOC',
                click: 'CLINIC',
                class: 'card-bg-shadow',
                cardBg: 'assets/icon/home-card-icon/hospital.svg',
                style: {
                  'min-height': '120px',
                },
                subitems: [
                  {
                    type: 'tag',
                    tag: 'p',
                    value: 'APPT#HEADER#HEADER#FACILITY',
                  },
                ],
              },
            ],
          },
          {
            type: 'col',
            size: 6,
            subitems: [
              {
                type: 'card',
                title: 'HOME#CARD#TITLE#CONSULT',
                click: 'VIDEO',
                subitems: [
                  {
                    type: 'image',
                    src: 'assets/icon/home-card-icon/online_appt.svg',
                    flippable: true,
                    style: {
                      width: '48px',
                    },
                  },
                ],
              },
            ],
          },
        ],
      },
      {
        type: 'container',
        subitems: [
          {
            type: 'list',
            subitems: [
              {
                type: 'list-item',
                title: 'HOME#CARD#TITLE#APPOINTMENTS',
                lines: 'full',
                click: 'APPOINTMENTS',
                signinIfUnsigned: true,
                image: {
                  start: {
                    type: 'icon',
                    url: 'assets/icon/home-card-icon/my_appt.svg',
                  },
                  end: {
                    type: 'icon',
                    url: 'assets/icon/home-card-icon/consult_now.svg',
                  },
                },
              },
            ],
          },
        ],
      },
      {
        type: 'predefinedTemplate',
        showIfSignedIn: true,
        header: {
          type: 'tag',
          tag: 'h3',
          value: 'DEFAULT#GROUP#HEADER#UPCOMINGAPPT',
          click: 'APPOINTMENTS',
        },
        config: {
          type: 'UPCOMINGAPPTS',
          showNoData: true,
          isSlider: true,
          viewType: 'CARD',
          cardsClass: 'home-card',
          sliderOptions: {
            cardsPerSlide: 1,
            disableSlideIfCount1: true,
            options: {
              slidesPerView: 1,
            },
          },
          filters: [
            {
              category: 'TIME',
              type: 'FROM',
              time: 'PRESENT',
              count: 0,
              value: 'DAY',
              attribute: 'appointmentDateTime',
            },
            {
              category: 'COUNT',
              count: 5,
            },
          ],
        },
      },
      {
        type: 'text',
        text: 'hidden',
        hide: true,
      },
    ],
  },
  settings: {},
};

export const QUICK_ACTIONS: QuickActionConfig = {
  enable: true,
  actions: [
    { type: 'com.corvantis.voranDev.inclinic', title: 'Clinic visit' },
    { type: 'com.corvantis.voranDev.videoconsultation', title: 'Video visit' },
  ],
};
