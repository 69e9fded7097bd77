import type { Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { messageForm } from '../../../../sandbox/data/forms/message';
import { field } from '../../../testing/forms';
import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer, server } from '../../../testing/server';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import type { Appointment } from '../../core/flows/appointment.types';
import { SessionStore } from '../../core/session/session.store';
import { Toasts } from '../../core/ui/toasts';
import type { FormResponseEvent, FormSubmission } from '../model/renderer.types';
import { ClinicalFormComponent } from '../renderer/clinicalform.component';
import { FeedbackFormPage } from './feedback-form.page';
import { UploadQuestionnariePage } from './upload-questionnarie.page';

const FORM = '/services/getFormContent';
const RECORD = '/services/recordForm';
const TEMPLATE = '/content/getTemplate';
const FEEDBACK = '/content/recordTemplate';
const APPOINTMENT = { appointmentId: 'A1', uhid: 'U1', patientId: 'U1', facilityId: '10', encounterId: 'E1' };

function open(
  page: Type<UploadQuestionnariePage | FeedbackFormPage>,
  { source = 'HOME', isSelected = true, appointment = APPOINTMENT as Appointment } = {},
) {
  const navigateBack = vi.fn();
  const toast = vi.fn().mockResolvedValue(undefined);
  const queryParamMap = convertToParamMap(source ? { source } : {});
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      provideServer(),
      { provide: ActivatedRoute, useValue: { snapshot: { queryParamMap } } },
      { provide: NavController, useValue: { navigateBack } },
      {
        provide: Toasts,
        useValue: { presentToast: toast, presentDangerToast: toast, failuresUntilNow: () => () => undefined },
      },
    ],
  });
  if (isSelected) TestBed.inject(BookingFlowService).setSelectedAppointment(appointment);
  const fixture = TestBed.createComponent<UploadQuestionnariePage | FeedbackFormPage>(page);
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  return { fixture, element, navigateBack, toast };
}

/** What the form reports when the patient submits it. */
function submit(fixture: ComponentFixture<unknown>, event: Partial<FormResponseEvent> = {}): void {
  fixture.detectChanges();
  const form = fixture.debugElement.query(By.directive(ClinicalFormComponent));
  const { concept } = (form.componentInstance as ClinicalFormComponent).params();
  const response = { data: [concept], topicOutcomes: [], outcome: [], topics: [], type: 'submit' };
  form.triggerEventHandler('response', { response, save: true, ...event });
}

const settled = () => new Promise((resolve) => setTimeout(resolve));
const questionnaire = () => ({
  formContent: { topics: messageForm() },
  directiveCode: 'PRECON',
  conceptCode: 'VCQ1',
});

describe('the questionnaire', () => {
  it('is stored for its appointment, once', async () => {
    const { fixture, navigateBack } = open(UploadQuestionnariePage);
    const query = { facilityId: '10', patientId: 'U1', refNo: 'A1', category: 'VIDEOCONS' };
    expect(await server.answer(FORM, questionnaire())).toEqual(query);
    submit(fixture);
    submit(fixture);
    const { category: _, ...appointment } = query;
    expect(await server.answer(RECORD, null)).toEqual({
      ...appointment,
      status: 'COMP',
      directiveCode: 'PRECON',
      conceptCode: 'VCQ1',
      form: { clinicalNote: { topics: expect.any(Array) as unknown }, topicOutcomes: null, outcomes: null },
    });
    await settled();
    expect(navigateBack).toHaveBeenCalledOnce();
    server.expectIdle();
  });

  it.each(UNFRIENDLY)('stays with its answers after $name, says so once, and can be sent again', async ({ give }) => {
    const { fixture, navigateBack, toast } = open(UploadQuestionnariePage);
    await server.answer(FORM, questionnaire());
    submit(fixture);
    await give(RECORD);
    await settled();
    expect(toast).toHaveBeenCalledOnce();
    expect(navigateBack).not.toHaveBeenCalled();
    submit(fixture);
    await server.answer(RECORD, null);
    await settled();
    expect(navigateBack).toHaveBeenCalledOnce();
  });

  it.each(UNFRIENDLY)('that could not be loaded because of $name says so, and can be tried again', async ({ give }) => {
    const { fixture, element } = open(UploadQuestionnariePage);
    await give(FORM);
    fixture.detectChanges();
    element.querySelector<HTMLElement>('[role=alert] ion-button')!.click();
    await server.answer(FORM, questionnaire());
    fixture.detectChanges();
    expect(element.querySelector('app-clinicalform')).not.toBeNull();
  });

  it('says why there is none', async () => {
    const { fixture, element } = open(UploadQuestionnariePage);
    await server.answer(FORM, { formContent: { topics: [{ displayOption: 'H', sections: [] }] } });
    fixture.detectChanges();
    expect(element.textContent).toContain('There is no questionnaire');
    TestBed.resetTestingModule();
    expect(open(UploadQuestionnariePage, { isSelected: false }).element.textContent).toContain('Open the appointment');
  });

  it('says whose answers it wants', () => {
    const { element } = open(UploadQuestionnariePage, { appointment: { ...APPOINTMENT, personName: 'Modhi' } });
    expect(element.textContent).toContain('For: Modhi');
  });

  it('that can’t be read offers another try', async () => {
    const { fixture, element } = open(UploadQuestionnariePage);
    await server.answer(FORM, questionnaire());
    fixture.detectChanges();
    fixture.debugElement.query(By.directive(ClinicalFormComponent)).triggerEventHandler('response', null);
    fixture.detectChanges();
    element.querySelector<HTMLElement>('[role=alert] ion-button')!.click();
    await server.answer(FORM, questionnaire());
  });
});

describe('the patient of a visit', () => {
  const heartRate = () => {
    const more = { formula: '220-|SYSAGE|-("|SYSGENDER|"=="F")', formulaVariables: ['|SYSAGE|', '|SYSGENDER|'] };
    return { topics: [{ id: 'T', topic: 'Heart', displayOption: 'E', sections: [field('formula', 'MAX', more)] }] };
  };
  const NORA = { uhid: 'U1', personid: 'P1', dob: `${new Date().getFullYear() - 40}-01-01`, gender: 'F' };

  it.each([
    ['before it', UploadQuestionnariePage, { uhid: 'U1' }, '179'],
    ['before it, but for somebody whom the account doesn’t know', UploadQuestionnariePage, { uhid: 'U9' }, '–'],
    ['after it', FeedbackFormPage, { uhid: undefined }, '179'],
  ])('is known to formulas %s, which send what they show', async (_, page, whose, shown) => {
    const { fixture, element } = open(page, { source: 'VISIT', appointment: { ...APPOINTMENT, ...whose } });
    TestBed.inject(SessionStore).setUserData({ personId: 'P1', linkedPatients: [NORA] }, {}, false);
    const isFeedback = page === FeedbackFormPage;
    if (isFeedback) await server.answer('/services/getFeedback', { feedbackForm: heartRate() });
    else await server.answer(FORM, { formContent: heartRate() });
    fixture.detectChanges();
    expect(element.querySelector('output')?.textContent.trim()).toBe(shown);
    (fixture.debugElement.query(By.directive(ClinicalFormComponent)).componentInstance as ClinicalFormComponent).save();
    const { form } = (await server.answer(isFeedback ? FEEDBACK : RECORD, 1)) as FormSubmission;
    expect(form.clinicalNote?.topics?.[0].sections?.[0].selected).toBe(shown === '–' ? null : `${shown}.00`);
  });
});

describe('feedback', () => {
  const template = () => ({ isComplete: false, feedbackForm: { topics: messageForm() } });

  it.each([
    ['its reference number', 123, 'Feedback success and reference number is 123'],
    ['thanks where the server gives none', null, 'Your answers have been recorded.'],
  ])('ends with %s', async (_, reference, text) => {
    const { fixture, navigateBack, toast } = open(FeedbackFormPage);
    await server.answer(TEMPLATE, template());
    submit(fixture);
    expect(await server.answer(FEEDBACK, reference)).toMatchObject({
      directiveCode: 'FEEDBACK',
      conceptCode: 'GENFB',
      templateType: 'FEEDBACK',
    });
    await settled();
    expect(toast.mock.calls).toEqual([[text]]);
    expect(navigateBack).toHaveBeenCalledOnce();
  });

  it.each(UNFRIENDLY)('is no success after $name', async ({ give }) => {
    const { fixture, navigateBack, toast } = open(FeedbackFormPage);
    await server.answer(TEMPLATE, template());
    submit(fixture);
    await give(FEEDBACK);
    await settled();
    expect(toast).toHaveBeenCalledOnce();
    expect(toast.mock.calls[0][0]).not.toContain('reference');
    expect(navigateBack).not.toHaveBeenCalled();
  });

  it('can be given where the server writes "N" for not given yet', async () => {
    const { fixture } = open(FeedbackFormPage);
    await server.answer(TEMPLATE, { ...template(), isComplete: 'N' });
    fixture.detectChanges();
    expect(fixture.debugElement.query(By.directive(ClinicalFormComponent))).not.toBeNull();
  });

  it.each(['VISIT', ''])('with the source "%s" is about the selected visit', async (source) => {
    const { fixture, element } = open(FeedbackFormPage, { source });
    const asked = await server.answer('/services/getFeedback', { isComplete: true });
    expect(asked).toMatchObject({ patientId: 'U1', encounterId: 'E1', templateType: 'FEEDBACK' });
    fixture.detectChanges();
    expect(element.textContent).toContain('already given');
  });
});
