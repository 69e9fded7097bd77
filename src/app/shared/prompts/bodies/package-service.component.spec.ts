import { draw, signInFamily } from '../../../../testing/family';
import { PackageServiceComponent } from './package-service.component';

it.each([
  [[{ locale: 'en', name: 'Blood sugar' }], 'Blood sugar'],
  [undefined, 'LB - FBS'],
])('calls a service that master data does not know as its package does: %j', async (name, shown) => {
  signInFamily();
  const service = { directiveCode: 'LB', conceptCode: 'FBS', name };
  expect(await draw(PackageServiceComponent, { service }).texts('.v-grow')).toEqual([shown]);
});
