import builtIn from './built-in.json';
import { LabelTable, loadLabelTable } from './label-table';

it('LabelTable holds every default text once its chunk has arrived', async () => {
  await loadLabelTable();
  const keys = Object.keys(LabelTable);
  expect(keys).toEqual(Object.keys(builtIn));
  expect(new Set(keys.map((key) => key.toLowerCase())).size).toBe(keys.length);
  expect(keys.filter((key) => LabelTable[key] === '').sort()).toEqual([
    'ERRORMODAL#HEADER#TITLE#OOPS',
    'REGISTER#CALL#NUMBER',
    'hme_my',
    'lbl_enter_your_mobile_number',
    'lbl_please_enter_your_password',
    'resource.labels.but_recent',
  ]);
  expect(keys.filter((key) => /[\u0600-\u06ff]/.test(LabelTable[key] ?? '')).length).toBe(339);
  expect(LabelTable['SAVED#ADDRESS#ACTIONS#LABEL#ARE#YOU#SURE#DISCRIPTION']).toBe(
    'Are you sure you want to delete this address?',
  );
});
