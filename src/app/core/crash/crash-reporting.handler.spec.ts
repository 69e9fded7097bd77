import { TestBed } from '@angular/core/testing';
import { CrashReportPort } from '../platform/crash-report';
import { CrashContext } from './crash-context';
import { CrashReportingHandler } from './crash-reporting.handler';

describe('CrashReportingHandler', () => {
  const port = { captureException: vi.fn(), captureMessage: vi.fn() };
  let handler: CrashReportingHandler;
  let context: CrashContext;

  beforeEach(() => {
    port.captureException.mockReset();
    port.captureMessage.mockReset();
    vi.spyOn(console, 'debug').mockReturnValue();
    TestBed.configureTestingModule({ providers: [{ provide: CrashReportPort, useValue: port }] });
    handler = TestBed.inject(CrashReportingHandler);
    context = TestBed.inject(CrashContext);
  });
  const tags = () => port.captureException.mock.calls.at(-1)?.[1] as Record<string, string>;

  it('names the person as far as known', () => {
    handler.catchExceptiomdata(new Error('x'));
    expect(Object.keys(tags())).toEqual(['Production Version', 'Version', 'User ID']);
    expect(tags()['User ID']).toBe('GUEST');
    context.setUserId('P1');
    context.setPhoneAndCountry('500000001', '966');
    context.setPatientId('A1');
    handler.catchExceptiomdata(new Error('x'));
    expect(tags()).toMatchObject({ 'User ID': 'P1', 'Mobile Number': '500000001', 'Patient Id': 'A1' });
  });

  it('reports the error inside a rejected promise, and none that the configuration skips', () => {
    const inner = new Error('inner');
    handler.catchExceptiomdata(Object.assign(new Error('outer'), { rejection: inner }));
    expect(port.captureException.mock.calls[0][0]).toBe(inner);
    context.setReportSkipList(['HTTP ERROR']);
    handler.catchExceptiomdata(Object.assign(new Error('x'), { name: 'HTTP ERROR' }));
    expect(port.captureException).toHaveBeenCalledTimes(1);
  });

  it('sends messages without secrets and never fails itself', () => {
    handler.captureMessage({ amount: 5, session: { userToken: 't' }, pin: '1234' });
    expect(port.captureMessage.mock.calls[0][0]).toBe('{"amount":5,"session":{}}');
    port.captureException.mockImplementation(() => {
      throw new Error('client');
    });
    expect(() => handler.catchExceptiomdata(new Error('x'))).not.toThrow();
  });
});
