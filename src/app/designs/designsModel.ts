import type { LinkedDesign } from "../../core/designs/linkedDesign";
import { plandrelDesigns } from "../../core/designs/plandrelDesigns";
import type { DocumentRecord } from "../../core/documents/document";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { SectionReads } from "../documents/sectionReads";
import { Task } from "../http/runtime";

interface KnownDesigns {
  /** Null until the list has loaded. */
  readonly designs: readonly LinkedDesign[] | null;
  readonly problem: string | null;
}

const UNKNOWN: KnownDesigns = { designs: null, problem: null };

/**
 * Maximum age of a quote's design list in ms. `BACK` applies when the quote appears, and `IN_SIGHT` while it stays
 * visible.
 */
const [BACK, IN_SIGHT] = [15_000, 120_000];

type DesignsSurroundings = Pick<
  AppModel,
  "notify" | "options" | "payments" | "search" | "serviceAccess" | "shownQuote"
>;

/**
 * Loads the designs of the quotes that the panel shows. If a quote's reference or customer changes, its designs are
 * loaded again.
 */
export class DesignsModel {
  private readonly quotes = new Map<string, KnownDesigns>();
  private readonly reads = new SectionReads();

  constructor(private readonly app: DesignsSurroundings) {}

  of(quote: DocumentRecord): KnownDesigns {
    return this.quotes.get(linkage(quote)) ?? UNKNOWN;
  }

  isFirstRead(quote: DocumentRecord): boolean {
    return this.reads.isFirst(this.readName(quote));
  }

  /** True while the user waits for the designs, but not during a background refresh. */
  isAwaited(quote: DocumentRecord): boolean {
    return this.reads.isAwaited(this.readName(quote));
  }

  /** Loads the designs of the visible quote if they are missing or old. Called after every change of any model. */
  follow(): void {
    const { search, shownQuote: quote, serviceAccess } = this.app;
    const isDue = quote && search.panelVisible && serviceAccess.designsMessage === null;
    const name = quote ? this.readName(quote) : "";
    const oldest = (isFirst: boolean) => (isFirst ? BACK : IN_SIGHT);
    this.reads.follow(isDue ? name : null, name, { oldest, read: () => this.read(false) });
  }

  reset(): void {
    this.reads.reset();
    this.quotes.clear();
  }

  refresh(): void {
    const { shownQuote } = this.app;
    if (shownQuote && !this.isAwaited(shownQuote)) this.read(true);
  }

  /** Opens a design of the visible quote in the browser. */
  open(id: string): void {
    const { shownQuote: quote, options } = this.app;
    const design = quote && this.of(quote).designs?.find(design => design.id === id);
    if (design) new Task(() => options.platform.openURL(design.url));
  }

  private read(isAwaited: boolean): void {
    const { shownQuote: quote, serviceAccess } = this.app;
    const { access, designsMessage } = serviceAccess;
    if (!quote || !access || designsMessage !== null) return;
    const { id: estimateID, reference, customerID } = quote;
    const { organizationID } = access.zoho;
    const read = () => plandrelDesigns(access.client, { organizationID, estimateID, reference, customerID });
    const outcomes = {
      done: (designs: readonly LinkedDesign[]) => this.know(quote, { designs, problem: null }),
      // If the sign-in no longer allows designs, `designsMessage` already says so.
      failed: (error: unknown) =>
        this.know(quote, { problem: this.app.serviceAccess.designsMessage ? null : describe(error) }),
    };
    this.reads.start(this.readName(quote), read, outcomes, isAwaited);
    if (this.isAwaited(quote)) this.app.notify();
  }

  /** Key for requests that load a quote's designs. Changes with each sign-in, because another user may see other designs. */
  private readName(quote: DocumentRecord): string {
    return `${this.app.payments.signInVersion}:${linkage(quote)}`;
  }

  private know(quote: DocumentRecord, news: Partial<KnownDesigns>): void {
    this.quotes.set(linkage(quote), { ...this.of(quote), ...news });
    this.app.notify();
  }
}

/** Cache key for a quote's designs. Contains all fields by which the service finds them. */
function linkage({ id, reference, customerID }: DocumentRecord): string {
  return [id, reference, customerID ?? ""].join("\0");
}
