/** Electron gets ready when the app's module has run to its end, and throws at much that is asked of it before. */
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

  /** For what works only afterwards. */
  needed(by: string): void {
    if (!this.isReady) throw new Error(`${by} can't be used before the app is ready`);
  }

  /** For what works only before. */
  tooLate(by: string): void {
    if (this.isReady) throw new Error(`${by} should be called before the app is ready`);
  }
}

export const readiness = new Readiness();
