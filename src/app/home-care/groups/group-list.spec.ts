import { groupServices } from './group-list';

const names = (name: string) => [{ locale: 'en', name }];

it('lists the services under their headings, whole numbers first', () => {
  const offered = [
    { directiveCode: 'DOC', directiveGroupCode: 'A1', directiveGroupName: 'Doctors' },
    {
      directiveCode: 'LAB',
      directiveGroupCode: '12',
      directiveGroupLocale: names('Lab'),
      directiveGroupLogo: 'old.svg',
    },
    { directiveCode: 'WOUND' },
    {
      directiveCode: 'XRAY',
      directiveGroupCode: '12',
      directiveGroupLocale: names('Tests'),
      directiveGroupLogo: 'new.svg',
    },
    { directiveCode: 'NURSE', directiveGroupCode: '3' },
    { directiveCode: 'PACKAGE', directiveGroupCode: '3', hideHomecareDirectSelection: 'Y' },
  ];
  const groups = groupServices(offered);

  expect(groups.map(({ services }) => services.map(({ directiveCode }) => directiveCode))).toEqual([
    ['NURSE'],
    ['LAB', 'XRAY'],
    ['DOC'],
    ['WOUND'],
  ]);
  expect(groups[1]).toMatchObject({ directiveGroupLocale: names('Tests'), directiveGroupLogo: 'new.svg' });
  // A heading that the server doesn't name is still one.
  for (const index of [0, 3]) expect(groups[index].directiveGroupName).toBe('HOMECARE_SERV_LIST#LABEL#OTHERS');
  expect(offered[2]).toEqual({ directiveCode: 'WOUND', directiveGroupCode: 'OTHERS' });
});
