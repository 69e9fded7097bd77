import { Refusal, notFound, whole, type SandboxApi } from '../api.ts';
import { DEMO_ACCOUNT } from '../data/demo-account.ts';
import { addAlert, addEvent, alertsReply, changeAlerts } from '../rules/alerts.ts';
import { notYours } from '../rules/history.ts';

/** What an account has been told, and what it has read of it. */
export function personAlerts(api: SandboxApi): void {
  api.platform('/content/getAlerts', ({ state, account, body, language }) => {
    if (body.personId !== account.personId) throw notYours();
    return whole(alertsReply(state, account, language));
  });

  api.platform('/content/updateAlertStatus', ({ state, account, body }) => {
    const { personId, ids, action } = body;
    if (personId !== account.personId) throw notYours();
    if (!['readstatus', 'DELETE'].includes(action)) throw UNKNOWN_ACTION;
    changeAlerts(state, account, [ids].flat().map(String), action === 'DELETE');
    return {};
  });

  // A control: `alert` or `event` is the record as the app gets it; id and time come by themselves.
  api.post('/sandbox/alerts', ({ state, body }) => {
    const { alert, event, mobile = DEMO_ACCOUNT.mobile } = body;
    const account = state.accounts.find((one) => one.mobile === mobile);
    if (!account) throw notFound({ en: 'Account', ar: 'الحساب' });
    const { id } = event ? addEvent(state, account, event) : addAlert(state, account, alert ?? {});
    return { id };
  });
}

const UNKNOWN_ACTION = new Refusal(422, 'UNKNOWN_ACTION', {
  en: 'This can’t be done with a notification.',
  ar: 'لا يمكن تنفيذ هذا الإجراء على الإشعار.',
});
