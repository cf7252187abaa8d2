import { isObject } from "../../core/values/json";

const AT_ONCE = 4;

export interface PhotoResult {
  readonly url: string | null;
  /** True if `url` can be cached until the list of photos changes. False if the photo has to be requested again. */
  readonly final: boolean;
}

export interface PendingPhoto {
  /** SKU without spaces at the start or end. */
  readonly sku: string;
  readonly version: number;
  /** True to load this photo before photos that aren't urgent. */
  readonly urgent: boolean;
  receive(result: PhotoResult): void;
}

/**
 * Loads the photos of a page, and caches them. Sends at most four requests at a time. Skips photos that are no longer
 * needed.
 */
export class PhotoCache {
  private version = 0;
  /** Photo URLs by SKU. Null if the SKU has no photo, or only a damaged one. */
  private readonly known = new Map<string, string | null>();
  /** Photos that are still needed, oldest request first. */
  private readonly pendingPhotos = new Set<PendingPhoto>();
  /** SKUs that are being requested for the current `version` of the photos. */
  private underWay = new Set<string>();
  private running = 0;

  constructor(
    private readonly ask: (sku: string) => Promise<unknown>,
    private readonly decodes: (url: string) => Promise<boolean>,
  ) {}

  /** Returns a photo that is already loaded, or null. */
  peek(sku: string, version: number): string | null {
    return (version === this.version && this.known.get(sku)) || null;
  }

  /**
   * Requests a photo, and returns a function that cancels the request. A new version of the photo list cancels all
   * earlier requests.
   */
  photo(pending: PendingPhoto): () => void {
    if (pending.version !== this.version) this.begin(pending.version);
    const url = this.known.get(pending.sku);
    if (url === undefined) {
      this.pendingPhotos.add(pending);
      queueMicrotask(() => this.startRequests()); // The page may request an urgent photo in the same rendering.
    } else {
      pending.receive({ url, final: true });
    }
    return () => void this.pendingPhotos.delete(pending);
  }

  private begin(version: number): void {
    this.version = version;
    this.known.clear();
    this.pendingPhotos.clear();
    this.underWay = new Set();
  }

  private startRequests(): void {
    while (this.running < AT_ONCE) {
      const waiting = [...this.pendingPhotos].filter(({ sku }) => !this.underWay.has(sku));
      const next = waiting.find(each => each.urgent) ?? waiting[0];
      if (!next) return;
      void this.request(next.sku);
    }
  }

  private async request(sku: string): Promise<void> {
    const { underWay } = this;
    underWay.add(sku);
    this.running += 1;
    const result = await this.resultOf(await this.ask(sku).catch(() => null));
    this.running -= 1;
    underWay.delete(sku);
    if (underWay === this.underWay) this.deliver(sku, result);
    this.startRequests();
  }

  private async resultOf(answer: unknown): Promise<PhotoResult> {
    const { url, none } = isObject(answer) ? answer : { url: null, none: false };
    if (typeof url !== "string" || !url.startsWith("data:image/")) return { url: null, final: none === true };
    return { url: (await this.decodes(url)) ? url : null, final: true };
  }

  private deliver(sku: string, result: PhotoResult): void {
    if (result.final) this.known.set(sku, result.url);
    for (const pending of [...this.pendingPhotos].filter(each => each.sku === sku)) {
      this.pendingPhotos.delete(pending);
      pending.receive(result);
    }
  }
}
