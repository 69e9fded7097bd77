import { Pipe, type PipeTransform } from '@angular/core';

interface Alert {
  readStatus?: string | null;
  category?: string | null;
  notificationReadStatus?: boolean;
}

export interface AlertFilter {
  code: string;
  checked: boolean;
}

/** The alerts of the checked categories; marks every alert as read or unread. */
@Pipe({ name: 'myAlerts' })
export class MyAlertsPipe implements PipeTransform {
  transform<T extends Alert>(alerts: T[] | null | undefined, options: readonly AlertFilter[] | null | undefined): T[] {
    const codes = (options ?? []).filter((option) => option.checked).map((option) => option.code);
    for (const alert of alerts ?? []) alert.notificationReadStatus = alert.readStatus === 'yes';
    return (alerts ?? []).filter(({ category }) => !!category && codes.includes(codeOf(category)));
  }
}

/** Some senders write the category in capitals. */
function codeOf(category: string): string {
  return category === category.toUpperCase() ? category.toLowerCase() : category;
}
