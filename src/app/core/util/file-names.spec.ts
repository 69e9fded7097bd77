import { plainFileName } from './file-names';

describe('plain file names', () => {
  it.each([
    ['Blood count.pdf', 'Blood count.pdf'],
    ['تقرير المختبر.pdf', 'تقرير المختبر.pdf'],
    ['../../../data/app/secret.pdf', 'data_app_secret.pdf'],
    ['Urine/24h: a\\b.pdf', 'Urine_24h_ a_b.pdf'],
    ['..', 'document.pdf'],
    ['', 'document.pdf'],
    ['invoice\u202efdp.exe', 'invoice_fdp.exe'],
  ])('%j becomes %j', (name, plain) => {
    const made = plainFileName(name);
    expect(made).toBe(plain);
    expect(made).not.toMatch(/[/\\]|^\./);
  });

  it('shortens a long title and keeps its ending', () => {
    const name = plainFileName(`${'a'.repeat(300)}.pdf`);
    expect(name).toHaveLength(120);
    expect(name.endsWith('a.pdf')).toBe(true);
  });
});
