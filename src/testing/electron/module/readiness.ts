/** Tracks whether Electron is ready, which happens after the app's main module has run. Many calls throw before. */
class Readiness {
  isReady = false;
  readonly whenReady: Promise<void>;
  private tell = (): void => {};

  constructor() {
    this.whenReady = new Promise(resolve => {
      this.tell = resolve;
    });
  }

  reached(): void {
    this.isReady = true;
    this.tell();
  }

  /** Throws if the app isn't ready yet. */
  needed(by: string): void {
    if (!this.isReady) throw new Error(`${by} can't be used before the app is ready`);
  }

  /** Throws if the app is ready already. */
  tooLate(by: string): void {
    if (this.isReady) throw new Error(`${by} should be called before the app is ready`);
  }
}

export const readiness = new Readiness();
