import { Directive, ErrorHandler, ViewContainerRef, inject, input } from '@angular/core';
import type { ComponentRef, OnChanges, OnDestroy, Type } from '@angular/core';

/**
 * Fetches a component and draws it in its place. It stands for `@defer`, whose own code would join the start, and
 * which never asks for a lost script again.
 */
@Directive({ selector: 'ng-container[appOnUse]' })
export class OnUseDirective implements OnChanges, OnDestroy {
  readonly appOnUse = input.required<() => Promise<Type<unknown>>>();
  readonly inputs = input<Record<string, unknown>>({});
  /** A lost script is asked for again when this value changes. */
  readonly againAt = input<unknown>();

  private readonly place = inject(ViewContainerRef);
  private readonly errors = inject(ErrorHandler);
  private drawn: ComponentRef<unknown> | undefined;
  private isGone = false;

  ngOnChanges(): void {
    if (this.drawn) this.handOnInputs();
    else this.draw().catch((failure: unknown) => this.errors.handleError(failure));
  }

  ngOnDestroy(): void {
    this.isGone = true;
  }

  private async draw(): Promise<void> {
    const component = await this.appOnUse()();
    if (this.isGone) return;
    const drawn = (this.drawn ??= this.place.createComponent(component));
    this.handOnInputs();
    // Ionic's parts draw themselves before Angular's next pass, and would miss what comes with it, such as an icon.
    drawn.changeDetectorRef.detectChanges();
  }

  private handOnInputs(): void {
    for (const [name, value] of Object.entries(this.inputs())) this.drawn?.setInput(name, value);
  }
}
