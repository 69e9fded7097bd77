import { Component, Injectable, inject, input } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { type Offer, Sheets } from '../../core/ui/sheets';
import { SheetHeaderComponent } from '../widgets/sheet-header.component';
import { ActionRowsComponent, type ListedAction } from './action-rows.component';

export type { ListedAction };

@Component({
  selector: 'app-action-list-modal',
  imports: [ActionRowsComponent, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="heading()" (closed)="close()" />
    @if (name()) {
      <p class="v-quiet">
        <bdi>{{ name() }}</bdi>
      </p>
    }
    <app-action-rows [entries]="entries()" (chosen)="close($event)" />
    @if (!entries().length) {
      <p class="v-quiet">{{ 'msg_no_action' | translate }}</p>
    }
  `,
})
class ActionListModalComponent {
  /** Label key. */
  readonly heading = input.required<string>();
  readonly entries = input.required<ListedAction[]>();
  readonly name = input<string>();

  private readonly sheet = inject(IonModalToken);

  protected close(entry?: ListedAction): void {
    void this.sheet.dismiss(entry);
  }
}

/**
 * Opens a sheet of things to do. `heading` is a label key; a sheet that was only closed answers nothing. Over a list of
 * people `name` tells to whom it is done, since the sheet may cover the one who was tapped.
 */
@Injectable({ providedIn: 'root' })
export class ActionList {
  private readonly sheets = inject(Sheets);

  /** Answers with the chosen entry itself, once the sheet has gone. */
  choose<Entry extends ListedAction>(
    heading: string,
    entries: readonly Entry[],
    name?: string,
  ): Promise<Entry | undefined> {
    return this.sheets.open(
      ActionListModalComponent,
      { heading, entries, name },
      { label: heading, dismissible: true },
    );
  }

  /** For an entry that opens a new tab, which a browser allows only with the tap. */
  offer<Entry extends ListedAction>(heading: string, entries: readonly Entry[]): Promise<Offer<Entry>> {
    return this.sheets.offer(ActionListModalComponent, { heading, entries }, { label: heading, dismissible: true });
  }
}
