import type { Patient } from '../accounts.ts';

/** What doctors attach to their notes and answers, by the name of the file. */
export const SHEETS: Partial<Record<string, { title: string; lines: string[] }>> = {
  'iron-in-your-food.pdf': {
    title: 'Iron in your food',
    lines: [
      'Lentils, chickpeas and beans, three times a week.',
      'Red meat or liver once a week.',
      'Lemon, orange or peppers with them: vitamin C doubles the iron that you take up.',
      'Tea and coffee at least an hour later.',
    ],
  },
  'after-your-visit.pdf': {
    title: 'After your visit',
    lines: [
      'Take your medicines at the same time each day, also when you feel better.',
      'Write down what has changed since the visit, and when.',
      'Come at once with high fever, chest pain or trouble breathing.',
    ],
  },
};

/** Where the servers keep a sheet for a patient. */
export function sheetPath({ facilityid, uhid }: Pick<Patient, 'facilityid' | 'uhid'>, name: string): string {
  return `/files/forms/${facilityid}/${uhid}/${name}`;
}
