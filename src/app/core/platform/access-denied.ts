/**
 * The patient has refused the app a part of the phone, so that the system asks no more. The message is the label key of a
 * text that names the settings.
 */
export class AccessDenied extends Error {}
