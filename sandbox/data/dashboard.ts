import type { QuickActionConfig } from '../../src/app/core/master/master.types.ts';
import type { DashboardConfig, DashboardElement } from '../../src/app/core/settings/config.types.ts';

const ART = 'assets/art';
const GUEST = 'DEFAULT#MOBILE#USER#USERNAME';

/** The line under the greeting, while the condition holds. */
const greeted = (visiblity: string, translate: string): DashboardElement => ({
  type: 'tag',
  tag: 'h2',
  value: GUEST,
  translate,
  checkVisibility: true,
  visiblity,
  style: { font: 'var(--v-type-title)', 'font-size': 'min(1.375rem, 12.5vw)', 'line-height': '1.625rem' },
});

const section = (title: string, ...beside: DashboardElement[]): DashboardElement => ({
  type: 'item',
  lines: 'none',
  style: { 'min-height': '0', 'align-items': 'baseline', margin: 'var(--home-heading)' },
  options: [{ type: 'tag', tag: 'h2', value: title }, ...beside],
});

const viewAll = (click: string): DashboardElement => ({
  type: 'tag',
  tag: 'span',
  slot: 'end',
  value: 'HOME#COMMON#CARD#VIEWALL',
  color: 'primary',
  click,
  style: { font: 'var(--v-type-small-strong)' },
});

const tile = (card: DashboardElement): DashboardElement => ({
  type: 'col',
  size: 6,
  subitems: [{ type: 'card', ...card }],
});

const row = (title: string, click: string, icon: string): DashboardElement => ({
  type: 'list-item',
  title,
  click,
  signinIfUnsigned: true,
  lines: 'inset',
  image: {
    start: { type: 'icon', url: `assets/icon/home-card-icon/${icon}.svg` },
    end: { type: 'icon', url: 'assets/named-icons/chevron-forward.svg' },
  },
});

const open = (element: DashboardElement): DashboardElement => ({ ...element, signinIfUnsigned: false });

/** A row that shows more below itself. */
const expandable = (title: string, icon: string, ...subitems: DashboardElement[]): DashboardElement => ({
  type: 'list-item',
  title,
  id: icon,
  accordian: true,
  lines: 'inset',
  image: { start: { type: 'icon', url: `assets/icon/home-card-icon/${icon}.svg` } },
  subitems,
});

/** Small ways on, side by side in one card. */
const shortcut = (value: string, click: string, src: string): DashboardElement => ({
  type: 'tag',
  tag: 'div',
  click,
  style: {
    flex: '1 1 4rem',
    display: 'flex',
    'flex-direction': 'column',
    'align-items': 'center',
    gap: '6px',
    'min-height': '44px',
    'text-align': 'center',
  },
  subitems: [
    { type: 'image', src: `assets/icon/${src}`, style: { width: '28px', height: '28px' } },
    { type: 'tag', tag: 'span', value, style: { font: 'var(--v-type-small-strong)' } },
  ],
});

const ONE_ON_A_SLIDE = { isSlider: true, sliderOptions: { cardsPerSlide: 1, disableSlideIfCount1: true } };

/** The home page: only elements whose targets the app has. */
export const DASHBOARD: DashboardConfig = {
  header: {
    enable: true,
    getAlerts: true,
    type: 'item',
    lines: 'none',
    style: { 'flex-wrap': 'nowrap', 'min-height': '48px' },
    options: [
      { type: 'image', slot: 'start', src: 'assets/icon/logo/mark.svg', style: { width: '35px', height: '40px' } },
      {
        type: 'label',
        values: [
          {
            type: 'tag',
            tag: 'p',
            value: 'HOME#MOBILE#LABEL#WELCOME',
            color: 'medium',
            style: { font: 'var(--v-type-small)' },
          },
          greeted('isLoggedIn', 'PERSONNAME'),
          greeted('!isLoggedIn', 'LABELS'),
        ],
      },
      { type: 'notifications', slot: 'end', color: 'primary' },
    ],
  },
  content: {
    options: [
      {
        type: 'col',
        class: 'first-screen',
        subitems: [
          {
            type: 'tag',
            tag: 'div',
            checkVisibility: true,
            visiblity: '!isLoggedIn',
            style: { display: 'grid', 'grid-template-columns': '100%', gap: '12px' },
            subitems: [
              { type: 'button', value: 'AUTHLAND#MOBILE#LABEL#SIGNIN', click: 'SIGNIN', expand: 'block' },
              { type: 'slides' },
            ],
          },
          {
            type: 'predefinedTemplate',
            showIfSignedIn: true,
            header: section('HOME#SECTION#TITLE#UPCOMING', viewAll('APPOINTMENTS')),
            config: {
              type: 'UPCOMINGAPPTS',
              showNoData: true,
              isSlider: true,
              viewType: 'VORANHOMECARD',
              sliderOptions: { cardsPerSlide: 1, disableSlideIfCount1: true, options: { slidesPerView: 1 } },
              filters: [{ category: 'COUNT', count: 5 }],
            },
          },
          section('HOME#SECTION#TITLE#BOOKVISIT'),
          {
            type: 'row',
            subitems: [
              tile({
                title: 'HOME#TILE#TITLE#CLINIC',
                click: 'CLINIC',
                class: 'tile mirrored',
                tourStep: 'home_clinic',
                stepConfig: { title: 'HOME#TILE#TITLE#CLINIC', content: 'HOME#TOUR#CONTENT#CLINIC' },
                cardBg: `${ART}/clinic-visit.svg`,
              }),
              tile({
                title: 'HOME#TILE#TITLE#VIDEO',
                click: 'VIDEO',
                class: 'tile sand',
                tourStep: 'home_video',
                stepConfig: { title: 'HOME#TILE#TITLE#VIDEO', content: 'HOME#TOUR#CONTENT#VIDEO' },
                cardBg: `${ART}/video-visit.svg`,
              }),
            ],
          },
          {
            type: 'card',
            subitems: [
              {
                type: 'row',
                subitems: [
                  shortcut('DASHBOARD#HOMECARE#LABEL#TITLE', 'HOMECAREALNNEW', 'homecare_prim.svg'),
                  shortcut('HOME#CARD#TITLE#ONSPOT', 'ONSPOT', 'consult_now_prim.svg'),
                  shortcut('HOME#CARD#TITLE#EXPRESS', 'EXPRESS', 'express_prim.svg'),
                  shortcut('HOME#SECTION#TITLE#PACKAGES', 'HEALTHPACKAGES', 'healthpack_prim.svg'),
                ],
              },
            ],
          },
        ],
      },
      {
        type: 'predefinedTemplate',
        showIfSignedIn: true,
        header: section('APPTLIST#HEADER#TITLE#AWAITINGLIST', viewAll('AWAITINGLISTAPPTS')),
        config: { type: 'AWAITINGLISTAPPTS', ...ONE_ON_A_SLIDE },
      },
      {
        type: 'predefinedTemplate',
        showIfSignedIn: true,
        config: { type: 'CAREPLAN', label: 'HOMECARD#GROUP#CAREPLAN' },
      },
      {
        type: 'predefinedTemplate',
        showIfSignedIn: true,
        header: section('RECENT#CONS#BTN#CONSULTAGAIN', viewAll('CONSULTAGAINAPPTS')),
        config: {
          type: 'CONSULTAGAINAPPTS',
          ...ONE_ON_A_SLIDE,
          viewType: 'HOMECARDCONSULTAGAIN',
          filters: [{ category: 'COUNT', count: 5 }],
        },
      },
      {
        type: 'list',
        subitems: [
          row('HOME#CARD#TITLE#APPOINTMENTS', 'APPOINTMENTS', 'my_appt'),
          row('HOME#CARD#TITLE#FAMILY', 'LINKEDPATIENTS', 'members'),
          row('PACKAGELIST#HEADER#TITLE', 'MYPACKAGE', 'healthpack'),
          row('ASKYOURDOC#HEADER#TITLE#ASKYOURDOC', 'ASKYOURDOC', 'ask_doctor'),
          row('HOME#CARD#TITLE#MYSERVICES', 'MYREQUEST', 'service_request'),
        ],
      },
      {
        type: 'predefinedTemplate',
        showIfSignedIn: true,
        config: { type: 'LINKPAT', label: 'HOME#SECTION#TITLE#LINKPAT' },
      },
      { type: 'predefinedTemplate', showIfSignedIn: true, config: { type: 'CLINICADDSERVICE' } },
      {
        type: 'predefinedTemplate',
        header: section('HOME#SECTION#TITLE#PACKAGES'),
        config: { type: 'HEALTHPACKAGES', viewShowAll: true, filters: [{ category: 'COUNT', count: 4 }] },
      },
      {
        type: 'list',
        subitems: [
          expandable(
            'HOME#PACKAGES#TITLE#BROWSE',
            'healthpack',
            {
              type: 'onDemandTemplate',
              header: section('HOME#SECTION#TITLE#WELLNESS'),
              content: {
                attribute: 'wellNessPackageClassification',
                template: 'PACKAGEVIEWTYPE1',
                templateAction: { click: 'HEALTHPACKAGES' },
              },
            },
            {
              type: 'onDemandTemplate',
              header: section('HOME#SECTION#TITLE#OFFERS'),
              content: {
                attribute: 'promoPackageClassification',
                template: 'PACKAGEVIEWTYPE2',
                templateAction: { click: 'HEALTHPACKAGES' },
              },
            },
          ),
        ],
      },
      { type: 'predefinedTemplate', showIfSignedIn: true, config: { type: 'DUREVIZPOINTS' } },
      { type: 'predefinedTemplate', config: { type: 'SOCIAL', listCount: 3 } },
      {
        type: 'list',
        subitems: [
          expandable(
            'HOMECARD#GROUP#OTHSERVICE',
            'home_care',
            row('HOME#CARD#TITLE#PHCONSULT', 'PHONECONSULT', 'phone_consult'),
            open(row('HOME#CARD#TITLE#HOMECARE#PRICES', 'HOMECAREALN', 'home_care')),
            open(row('HOME#CARD#TITLE#HOMECARE#CALL', 'HOMECAREART', 'phone_consult')),
          ),
          expandable('HOME#CLINICS#TITLE', 'hospital', {
            type: 'predefinedTemplate',
            config: { type: 'OURFACILITIES', viewShowAll: true },
          }),
          row('HOME#CARD#TITLE#FEEDBACK', 'FEEDBACK', 'feedback'),
          open(row('HOME#CARD#TITLE#CONTACTUS', 'CONTACTUS', 'contact_us')),
        ],
      },
    ],
  },
  settings: { appTour: true, appVersion: 1, tourSteps: ['home_clinic', 'home_video', 'app_hr', 'app_acc'] },
};

export const QUICK_ACTIONS: QuickActionConfig = {
  enable: true,
  actions: [
    { type: 'com.corvantis.voranDev.inclinic', title: 'Clinic visit' },
    { type: 'com.corvantis.voranDev.videoconsultation', title: 'Video visit' },
    { type: 'com.corvantis.voranDev.onspot', title: 'Consult now' },
    { type: 'com.corvantis.voranDev.homehealthcare', title: 'Home care' },
    { type: 'com.corvantis.voranDev.healthpackage', title: 'Health packages' },
  ],
};
