import { Injectable } from '@angular/core';

type Handler = (...details: unknown[]) => void;

/** Lets the fields of one form tell one another of a change. Each form has its own. */
@Injectable()
export class FieldEventsService {
  private readonly handlers = new Map<string, Handler[]>();

  on(name: string, handler: Handler): void {
    this.handlers.set(name, [...(this.handlers.get(name) ?? []), handler]);
  }

  off(name: string, handler: Handler): void {
    const left = this.handlers.get(name)?.filter((one) => one !== handler);
    if (left) this.handlers.set(name, left);
  }

  /** Every handler has run when this returns. */
  broadcast(name: string, ...details: unknown[]): void {
    this.handlers.get(name)?.forEach((handler) => handler(...details));
  }
}
