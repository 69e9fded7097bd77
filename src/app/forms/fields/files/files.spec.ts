import { of, throwError } from 'rxjs';

import { Files } from '../../../core/device/files';
import { Pictures } from '../../../core/device/pictures';
import { answers, drawFields, field } from '../../../../testing/forms';
import { ActionList, type ListedAction } from '../../../shared/prompts/action-list.modal';
import type { FormAttachment, FormSection } from '../../model/form.types';

const PHOTO = 'data:image/jpeg;base64,AAAA';
const PDF = 'data:application/pdf;base64,AAAA';

function drawFile(more: Partial<FormSection> = {}, context = {}) {
  /** What is tapped in each sheet, one after the other. */
  const taps: string[] = [];
  const offer = (_: string, entries: ListedAction[]) => {
    const text = taps.shift();
    // Until it is tapped, a sheet stays.
    if (!text) return new Promise(() => undefined);
    return Promise.resolve({ chosen: Promise.resolve(entries.find((entry) => entry.text.endsWith(`#${text}`))) });
  };
  const pictures = { takePicture: vi.fn(() => of(PHOTO)), previewImage: vi.fn() };
  const files = { chooseFile: vi.fn(() => of({ type: 'pdf', uri: PDF })), convertToDataUri: vi.fn() };
  const drawn = drawFields([field('file', 'FILES', more)], context, [
    { provide: ActionList, useValue: { offer } },
    { provide: Pictures, useValue: pictures },
    { provide: Files, useValue: files },
  ]);
  const settle = async () => {
    await drawn.fixture.whenStable();
    drawn.fixture.detectChanges();
  };
  return {
    ...drawn,
    pictures,
    files,
    section: drawn.topic.sections![0],
    settle,
    lines: () => [...drawn.page.querySelectorAll('li')].map((line) => line.textContent?.trim()),
    remove: (index: number) => drawn.page.querySelectorAll<HTMLElement>('li .in-end')[index]?.click(),
    async add(...texts: string[]) {
      taps.push(...texts);
      drawn.find('FILES', '.add').click();
      await settle();
    },
  };
}

const uploaded = (uri: string): FormAttachment => ({ type: 'pic', uri, uploaded: true, relativePath: 'file.pdf' });

describe('Attachments', () => {
  it('are added, numbered and removed, and a refused choice adds nothing', async () => {
    const { add, lines, page, section, remove, settle, pictures, files } = drawFile({ selected: '' });
    await add('PHOTO', 'CAMERA');
    await add('FILE');
    await add('PHOTO', 'LIBRARY');
    expect(lines()).toEqual(['1. photo.jpg', '2. file.pdf', '3. photo.jpg']);
    expect(page.querySelector('[role=status]')?.textContent?.trim()).toBe('3. photo.jpg added');
    expect(page.querySelectorAll('li img').length).toBe(2);

    remove(1);
    remove(1); // A double tap.
    await settle();
    expect(lines()).toEqual(['1. photo.jpg', '2. photo.jpg']);
    expect(section.selectedFile).toEqual(
      [1, 2].map(() => ({ ...uploaded(PHOTO), uploaded: false, relativePath: 'photo.jpg' })),
    );
    expect(pictures.previewImage).not.toHaveBeenCalled();

    files.chooseFile.mockReturnValue(throwError(() => new Error('No file was chosen.')));
    await add('FILE');
    await add('PHOTO', 'CANCEL');
    expect(lines().length).toBe(2);
  });

  it('can be dropped on the field, one after the other', async () => {
    const { find, files, lines, settle } = drawFile();
    files.convertToDataUri.mockReturnValue(of({ type: 'pic', uri: PHOTO }));
    const drop = new Event('drop', { cancelable: true });
    Object.assign(drop, { dataTransfer: { files: [new File(['a'], 'a'), new File(['b'], 'b')] } });
    find('FILES', '.drop-zone').dispatchEvent(drop);
    await settle();
    expect(drop.defaultPrevented).toBe(true);
    expect(lines().length).toBe(2);
  });

  it('stay once they lie on the server', () => {
    const { page } = drawFile({ selected: ['/a'], selectedFile: [uploaded(PHOTO)] });
    expect(page.querySelector('li .in-end')).toBeNull();
    expect(page.querySelector('li .done')).not.toBeNull();
  });

  it('are listed by their paths when the form came back without their content', () => {
    const paths = ['/files/forms/F1/U1/1-scan.pdf', 'uploads/2-photo.jpg'];
    const emptied = { ...uploaded(PHOTO), uri: undefined! };
    const { lines, remove, section, fixture } = drawFile(
      { selected: paths, selectedFile: [emptied] },
      { enableAttachment: true },
    );
    expect(lines()).toEqual(['1. 1-scan.pdf', '2. 2-photo.jpg']);
    remove(1);
    fixture.detectChanges();
    expect(lines()).toEqual(['1. 1-scan.pdf']);
    expect(section.selected).toEqual([paths[0]]);
  });

  it('are all uploaded anew when a chat loses one of them', () => {
    const selectedFile = [uploaded(PHOTO), uploaded(PDF)];
    const { remove, section } = drawFile({ selected: ['/a', '/b'], selectedFile }, { enableAttachment: true });
    remove(0);
    expect(section).toMatchObject({ selected: null, selectedFile: [{ uri: PDF, uploaded: false }] });
  });

  it.each(['javascript:alert(1)', 'data:text/html,<script>alert(1)</script>', 'https://example.com/a.png'])(
    'from a stored form never open "%s"',
    (uri) => {
      const { page, pictures } = drawFile({ selectedFile: [uploaded(uri)] });
      page.querySelector<HTMLElement>('.entry')!.click();
      expect(page.querySelector('li img')).toBeNull();
      expect(pictures.previewImage).not.toHaveBeenCalled();
    },
  );

  it('take no second tap while the sheet is on its way', async () => {
    const { find, pictures, add } = drawFile();
    find('FILES', '.add').click();
    await add('PHOTO', 'CAMERA');
    expect(pictures.takePicture).not.toHaveBeenCalled();
  });
});

describe('A drawing', () => {
  const context = new Proxy({}, { get: () => () => undefined, set: () => true });

  beforeEach(() => {
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as never);
    let strokes = 0;
    vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockImplementation(() => `data:image/png,${++strokes}`);
  });

  it('is kept after each stroke, and then differs from what lies on the server', async () => {
    const { find, topic } = drawFields([
      field('draw', 'SIGN', { selected: '/old', selectedPic: 'old', uploaded: true }),
    ]);
    const [section] = topic.sections!;
    const canvas = find('SIGN', 'canvas');
    const stroke = () => {
      canvas.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, buttons: 1 }));
      canvas.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }));
    };
    await vi.waitFor(() => {
      stroke();
      expect(section.selectedPic).toBe('data:image/png,1');
    });
    expect(section).toMatchObject({ selected: null, uploaded: false });
    section.uploaded = true;
    stroke();
    expect(section).toMatchObject({ selectedPic: 'data:image/png,2', uploaded: false });

    section.selected = '/new';
    find('SIGN', 'button').click();
    expect(section).toMatchObject({ selectedPic: null, selected: null, uploaded: false });
  });
});

it('A drawing of which the form has only the path is shown until it is cleared', () => {
  const { page, find, fixture } = drawFields([field('draw', 'SIGN', { selected: '/old.png' })]);
  expect(page.querySelector('app-form-picture')).not.toBeNull();
  find('SIGN', '.in-end').click();
  fixture.detectChanges();
  expect(page.querySelector('app-form-picture')).toBeNull();
});

it('Files, drawings and dates are gone once their field was hidden', () => {
  const more = { conditional: true, conditionalFieldCode: 'ASK', conditionalFieldValue: 'Yes' };
  const { tap, topic, page } = drawFields([
    field('radio', 'ASK', { domainControls: { answer: answers('Yes', 'No') }, selected: 'Yes' }),
    field('file', 'FILES', { ...more, selected: ['/a'], selectedFile: [uploaded(PHOTO)] }),
    field('date', 'DAY', { ...more, selected: '2024-03-05T00:00:00.000Z' }),
    field('timePeriod', 'LASTS', { ...more, selected: '3 months' }),
  ]);
  tap('ASK', 'No');
  expect(JSON.stringify(topic)).not.toMatch(/AAAA|2024|3 months|"\/a"/);
  tap('ASK', 'Yes');
  expect(page.querySelector('li')).toBeNull();
  expect(topic.sections!.slice(2).map(({ selected }) => selected)).toEqual([null, '1 days']);
});
