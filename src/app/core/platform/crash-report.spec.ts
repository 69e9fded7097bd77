import { NgZone, provideZoneChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CrashReportPort, LOAD_CRASH_CLIENT } from './crash-report';

const TAGS = { 'Mobile Number': '500000001' };
const settled = () => new Promise((resolve) => setTimeout(resolve));

function start(address = 'https://key@reports.example/42') {
  const debug = vi.spyOn(console, 'debug').mockReturnValue();
  const client = { captureException: vi.fn(), captureMessage: vi.fn() };
  const load = vi.fn(async () => client);
  TestBed.configureTestingModule({
    providers: [provideZoneChangeDetection(), { provide: LOAD_CRASH_CLIENT, useValue: load }],
  });
  const port = TestBed.inject(CrashReportPort);
  port.start({ address, environment: 'Test', release: '1' });
  return { port, client, load, debug };
}

describe('CrashReportPort', () => {
  it('fetches its client once, at the first report, and loses none meanwhile', async () => {
    const { port, client, load } = start();
    port.captureException('no error', TAGS);
    port.captureException(new Error('App Hanging for at least 2000 ms'), TAGS);
    expect(load).not.toHaveBeenCalled();

    const error = new Error('x');
    port.captureException(error, TAGS);
    port.captureMessage('m', {});
    await settled();
    expect(load).toHaveBeenCalledOnce();
    expect(client.captureException.mock.calls).toEqual([[error, TAGS]]);
    expect(client.captureMessage.mock.calls).toEqual([['m', {}]]);
  });

  it.each([
    { state: 'without an address', address: '', online: true },
    { state: 'with an address that lacks its key', address: 'https://reports.example/42', online: true },
    { state: 'with an unreadable address', address: 'https://', online: true },
    { state: 'offline', address: undefined, online: false },
  ])('fetches nothing and writes no tag $state', async ({ address, online }) => {
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online);
    const { port, load, debug } = start(address);
    port.captureException(new Error('x'), TAGS);
    port.captureMessage('m', TAGS);
    await settled();
    expect(load).not.toHaveBeenCalled();
    expect(JSON.stringify(debug.mock.calls)).not.toContain('500000001');
  });

  it('stands a client that does not arrive, and asks for it again at the next report only', async () => {
    const { port, client, load, debug } = start();
    load.mockRejectedValueOnce(new TypeError('Failed to fetch'));
    port.captureMessage('lost', TAGS);
    await settled();
    expect(load).toHaveBeenCalledOnce();
    expect(debug.mock.calls).toEqual([['crash report failed', 'TypeError']]);

    port.captureMessage('next', TAGS);
    await settled();
    expect(client.captureMessage.mock.calls).toEqual([['next', TAGS]]);
  });

  it('reports outside the zone, so that no page is drawn for it', async () => {
    const { port, client } = start();
    client.captureMessage.mockImplementation(() => NgZone.isInAngularZone());
    TestBed.inject(NgZone).run(() => port.captureMessage('m', TAGS));
    await settled();
    expect(client.captureMessage).toHaveReturnedWith(false);
  });
});
