import { FormControl } from '@angular/forms';

import { mobileNumberValidator } from './mobile-number.validator';

const number = (mobileNumber: string, dialCode = '966') => ({ countryCode: ['', '', dialCode], mobileNumber });

describe('mobileNumberValidator', () => {
  it('judges a number again that was typed before the rules had come', async () => {
    const control = new FormControl(number('5123'), mobileNumberValidator);
    await vi.waitFor(() => expect(control.errors).toEqual({ invalid: true }));
  });

  it.each([
    ['', { unfilled: true }],
    [number(''), { unfilled: true }],
    [number('23', '1'), { invalid: true }],
    [number('500000001x'), { invalid: true }],
    [number('50 000 0001'), null],
    [number('٥٠٠٠٠٠٠٠١'), null],
  ])('%j gives %j', async (value, errors) => {
    const control = new FormControl(value, mobileNumberValidator);
    await vi.dynamicImportSettled();
    expect(control.errors).toEqual(errors);
  });
});
