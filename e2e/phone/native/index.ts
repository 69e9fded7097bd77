import type { Answers } from './answers.ts';
import { CALENDAR } from './calendar.ts';
import { FILES } from './files.ts';
import { PAYMENTS } from './payments.ts';
import { PLACES } from './places.ts';
import { SYSTEM } from './system.ts';

/**
 * What the native side of each plug-in answers, after its sources for Android and iOS. Only what the app calls is here;
 * a test fails when it calls more.
 */
export const ANSWERS: Answers = { ...CALENDAR, ...FILES, ...PAYMENTS, ...PLACES, ...SYSTEM };
