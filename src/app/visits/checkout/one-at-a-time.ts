import { LastProblem } from './last-problem';

/** A checkout that ignores every other tap while something is under way. */
export abstract class OneAtATime<Action extends string> extends LastProblem {
  /** What is under way. */
  busy?: Action;

  protected async alone(action: Action, work: () => Promise<void>): Promise<void> {
    if (this.busy) return;
    this.busy = action;
    this.beginTry();
    try {
      await work();
    } finally {
      this.busy = undefined;
    }
  }
}
