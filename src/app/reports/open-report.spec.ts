import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';

import { NORA, signInWithRecords } from '../../testing/records';
import { Sheets } from '../core/ui/sheets';
import { OpenReport } from './open-report';

it.each([
  [{ url: 'https://files.example/1' }, 'https://files.example/1'],
  [{ content: 'JVBERi0x' }, 'data:application/pdf;base64,JVBERi0x'],
  [{ url: '', content: 'data:application/pdf;base64,JVBERi0x' }, 'data:application/pdf;base64,JVBERi0x'],
])('a PDF that comes as %j is opened', async (file, url) => {
  signInWithRecords([], [{ provide: NavController, useValue: {} }]);
  const open = vi.spyOn(TestBed.inject(Sheets), 'open').mockResolvedValue(undefined);
  await TestBed.inject(OpenReport).getDetailedReport({ reportId: 'R1', format: 'PDFFORMAT', ...file }, NORA);
  expect(open.mock.calls[0][1]).toEqual({ url });
});
