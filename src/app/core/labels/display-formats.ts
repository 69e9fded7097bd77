/** Read-only previews of clinical forms show dates and times so. No page uses them yet. */
export const DATE_DISPLAY_FORMAT = 'DD MMM YYYY';
export const TIME_DISPLAY_FORMAT = 'hh:mm a';

/** App-storage key of the app-tour status. */
export const APP_TOUR_STATUS = 'APP_TOUR_STATUS';
