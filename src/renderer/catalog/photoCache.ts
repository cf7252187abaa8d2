import { isObject } from "../../core/values/json";

const AT_ONCE = 4;

export interface PhotoResult {
  readonly url: string | null;
  /** It holds until the list of photos changes. */
  readonly final: boolean;
}

export interface PhotoWish {
  /** Trimmed. */
  readonly sku: string;
  readonly version: number;
  /** Goes before all that wait without it. */
  readonly urgent: boolean;
  receive(result: PhotoResult): void;
}

/**
 * A page's photos. It asks for a SKU once, however many wish for it, and for four at a time. A request is chosen when
 * its turn comes, from what is wished for then.
 */
export class PhotoCache {
  private version = 0;
  /** Null: there is no photo. */
  private readonly known = new Map<string, string | null>();
  /** The oldest first. */
  private readonly wishes = new Set<PhotoWish>();
  /** Under this version. Requests of an earlier one may be running too. */
  private underWay = new Set<string>();
  private running = 0;

  constructor(
    private readonly ask: (sku: string) => Promise<unknown>,
    private readonly decodes: (url: string) => Promise<boolean>,
  ) {}

  /** The address that needs no request, if there is one. */
  peek(sku: string, version: number): string | null {
    return (version === this.version && this.known.get(sku)) || null;
  }

  /** Gives the function that takes the wish back. A wish under another version ends those that came before it. */
  photo(wish: PhotoWish): () => void {
    if (wish.version !== this.version) this.begin(wish.version);
    const url = this.known.get(wish.sku);
    if (url === undefined) {
      this.wishes.add(wish);
      queueMicrotask(() => this.startRequests()); // An urgent one may come with the same drawing.
    } else {
      wish.receive({ url, final: true });
    }
    return () => void this.wishes.delete(wish);
  }

  private begin(version: number): void {
    this.version = version;
    this.known.clear();
    this.wishes.clear();
    this.underWay = new Set();
  }

  private startRequests(): void {
    while (this.running < AT_ONCE) {
      const waiting = [...this.wishes].filter(({ sku }) => !this.underWay.has(sku));
      const next = waiting.find(wish => wish.urgent) ?? waiting[0];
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
    for (const wish of [...this.wishes].filter(wish => wish.sku === sku)) {
      this.wishes.delete(wish);
      wish.receive(result);
    }
  }
}
