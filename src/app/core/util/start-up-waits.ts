/** Milliseconds from "platform ready" to the description of the device, and from there to the first language. */
export const DEVICE_START_MS = 1000;
export const LANGUAGE_START_MS = 500;
