interface Overlay {
  present(): Promise<void>;
  dismiss(): Promise<unknown>;
}

/** Shows one overlay while at least one request wants it. Overlays come late, so each step looks at the count again. */
export class BusyOverlay {
  private count = 0;
  private shown: Overlay | undefined;
  private settling = false;

  constructor(private readonly create: () => Promise<Overlay>) {}

  start(): void {
    this.count++;
    void this.settle();
  }

  stop(): void {
    this.count--;
    void this.settle();
  }

  private async settle(): Promise<void> {
    if (this.settling) return;
    this.settling = true;
    try {
      while (this.count > 0 !== !!this.shown) {
        if (this.shown) await this.dismiss(this.shown);
        else await this.present();
      }
    } catch {
      // Requests go on without a loader.
    } finally {
      this.settling = false;
    }
  }

  private async present(): Promise<void> {
    const overlay = await this.create();
    await overlay.present();
    this.shown = overlay;
  }

  private dismiss(overlay: Overlay): Promise<unknown> {
    this.shown = undefined;
    return overlay.dismiss();
  }
}
