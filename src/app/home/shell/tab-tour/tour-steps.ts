export interface AppTourStep {
  /** Label keys. */
  readonly title: string;
  readonly content: string;
  /** Where the words stand in the room that the header leaves. */
  readonly alignment: 'flex-start' | 'center' | 'flex-end';
  /** Of the element that the step points at. */
  readonly elementId: string;
}

export const APP_TOUR_STEPS: readonly AppTourStep[] = [
  {
    title: 'APPTOUR#TITLE#CONSULTONLINE',
    content: 'APPTOUR#CONTENT#CONSULTONLINE',
    alignment: 'flex-end',
    elementId: 'home-nav-card-0',
  },
  {
    title: 'APPTOUR#TITLE#MANAGEMEMBERS',
    content: 'APPTOUR#CONTENT#MANAGEMEMBERS',
    alignment: 'flex-end',
    elementId: 'home-nav-card-1',
  },
  {
    title: 'APPTOUR#TITLE#HEALTHRECORDS',
    content: 'APPTOUR#CONTENT#HEALTHRECORDS',
    alignment: 'center',
    elementId: 'main-tab-1',
  },
  {
    title: 'APPTOUR#TITLE#MANAGEACCOUNT',
    content: 'APPTOUR#CONTENT#MANAGEACCOUNT',
    alignment: 'center',
    elementId: 'main-tab-2',
  },
];
