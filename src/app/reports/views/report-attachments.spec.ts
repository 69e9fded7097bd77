import { TestBed } from '@angular/core/testing';

import { Pictures } from '../../core/device/pictures';
import { ReportAttachmentsComponent } from './report-attachments.component';

it.each([
  ['images', { image: 'a.png', url: 'b.png' }, 'a.png'],
  ['images', { url: 'b.png' }, 'b.png'],
  ['IMAGE', { image: 'a.png' }, 'a.png'],
])('opens a picture in a group of the type "%s" with %j', (type, file, shown) => {
  const preview = vi.spyOn(TestBed.inject(Pictures), 'previewImage').mockResolvedValue();
  const fixture = TestBed.createComponent(ReportAttachmentsComponent);
  fixture.componentRef.setInput('patientId', 'N10');
  fixture.componentRef.setInput('groups', [{ type, files: [file] }]);
  fixture.detectChanges();
  const button = (fixture.nativeElement as HTMLElement).querySelector('button')!;
  expect(button.textContent).toContain('Picture');
  button.click();
  expect(preview).toHaveBeenCalledExactlyOnceWith(shown);
});
