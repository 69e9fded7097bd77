import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { NORA, recordOf, signInWithRecords } from '../../../testing/records';
import { DocumentUpload } from '../../core/device/document-upload';
import { Failure } from '../../core/http/failure';
import { DocumentsService } from '../../records/data/documents.service';
import { type DocumentNotes, DocumentSender } from './document-sender';

const HEADER = { note: 'Knee', category: 'RAD', reportDate: '05-Mar-2026' };
const NOTES: DocumentNotes = { ...HEADER, practAccess: 'Y', accessRights: { practitioners: [] } };
const OLDER = { docId: 'D1', url: '', header: HEADER };
const NEWER = { ...OLDER, docId: 'D2' };
const PHOTOS = ['a'];

it.each([
  { end: 'a lost answer', status: 502, lies: [OLDER, NEWER], chosen: PHOTOS, sent: 1 },
  { end: 'a lost request', status: 0, lies: [OLDER], chosen: PHOTOS, sent: 2 },
  { end: 'a lost answer and another choice', status: 502, lies: [OLDER, NEWER], chosen: ['b'], sent: 2, gone: [NEWER] },
  { end: 'a refusal', status: 400, lies: [OLDER, NEWER], chosen: PHOTOS, sent: 2 },
])(
  'a document has been sent $sent time(s) when it arrives after $end',
  async ({ status, lies, chosen, sent, gone }) => {
    signInWithRecords([], [DocumentSender]);
    const documents = vi.spyOn(TestBed.inject(DocumentsService), 'getUploadedReports').mockReturnValue(of([OLDER]));
    const remove = vi.spyOn(TestBed.inject(DocumentsService), 'deleteUploadedReport').mockReturnValue(of(null));
    const edit = vi.spyOn(TestBed.inject(DocumentsService), 'initDocEdit').mockReturnValue(of(null));
    const upload = vi.spyOn(TestBed.inject(DocumentUpload), 'initDocUpload');
    const sender = TestBed.inject(DocumentSender);

    upload.mockReturnValueOnce(throwError(() => new Failure(status)));
    expect(await sender.send('/f', PHOTOS, NOTES, recordOf(NORA))).toBe(false);
    documents.mockReturnValue(of(lies));
    upload.mockReturnValueOnce(of(undefined));
    expect(await sender.send('/f', chosen, { ...NOTES, practAccess: 'N' }, recordOf(NORA))).toBe(true);
    expect(upload).toHaveBeenCalledTimes(sent);
    // Who may see it was changed in between.
    const edits = sent === 1 ? [[expect.objectContaining({ docId: 'D2', practAccess: 'N' })]] : [];
    expect(edit.mock.calls).toEqual(edits);
    expect(remove.mock.calls.flat()).toEqual(gone ?? []);
  },
);
