import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { of } from 'rxjs';

import { portrait } from '../../../sandbox/pictures/portrait';
import { AskYourDocPage } from '../../app/ask-doctor/ask-your-doc.page';
import type { ChatSummary } from '../../app/ask-doctor/chat.types';
import { ConversationsStore } from '../../app/ask-doctor/conversations.store';
import { ClinicalReadsService } from '../../app/records/data/clinical-reads.service';
import { language } from '../demo-data';

const MINUTE = 60_000;
const isArabic = language === 'ar';

const chat = (taskId: number, en: string, ar: string, minutes: number, more: Partial<ChatSummary>): ChatSummary => ({
  taskId,
  practitionerName: isArabic ? ar : en,
  specialityCode: isArabic ? 'طب الأسرة' : 'Family medicine',
  resourceAvatarURL: `data:image/svg+xml,${encodeURIComponent(portrait(`D${taskId}`) ?? '')}`,
  date: new Date(Date.now() - minutes * MINUTE).toISOString(),
  newMessage: 'No',
  ...more,
});

/** All states that a conversation can have, also those that no server tells yet. */
const CHATS = [
  chat(1, 'Dr. Reem Al-Zahrani', 'د. ريم الزهراني', 4, { newMessage: 'Yes', count: '2' }),
  chat(5, 'Dr. Faisal Al-Mutlaq', 'د. فيصل المطلق', 90, { newMessage: 'Yes', count: '0' }),
  chat(4, 'Dr. Salma Al-Ghamdi', 'د. سلمى الغامدي', 3000, {}),
  chat(3, 'Dr. Omar Al-Subaie', 'د. عمر السبيعي', 20_000, { status: 'Closed' }),
];

function prepare(): boolean {
  Object.assign(inject(ConversationsStore), { list: () => CHATS });
  Object.assign(inject(ClinicalReadsService), { getVisitsForPatients: () => of([]) });
  return true;
}

export const conversationRoutes: Routes = [{ path: '', canActivate: [prepare], component: AskYourDocPage }];
