import type { LinkedDesign } from "../../core/designs/linkedDesign";
import { plandrelDesigns } from "../../core/designs/plandrelDesigns";
import type { DocumentRecord } from "../../core/documents/document";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { FirstSight } from "../documents/firstSight";
import { Errands } from "../http/errands";
import { Task } from "../http/runtime";

interface KnownDesigns {
  /** Null until they have been read. */
  readonly designs: readonly LinkedDesign[] | null;
  readonly problem: string | null;
}

const UNKNOWN: KnownDesigns = { designs: null, problem: null };

type DesignsSurroundings = Pick<
  AppModel,
  "notify" | "options" | "payments" | "search" | "serviceAccess" | "shownQuote"
>;

/** The designs behind the quotes that the panel shows. A quote with another reference or customer is asked about anew. */
export class DesignsModel {
  private readonly quotes = new Map<string, KnownDesigns>();
  private readonly errands = new Errands();
  private readonly firstSight = new FirstSight();

  constructor(private readonly app: DesignsSurroundings) {}

  of(quote: DocumentRecord): KnownDesigns {
    return this.quotes.get(linkage(quote)) ?? UNKNOWN;
  }

  isReading(quote: DocumentRecord): boolean {
    return this.errands.isUnderWay(linkage(quote));
  }

  /** After every change of any model. */
  follow(): void {
    const { search, shownQuote: quote, serviceAccess, payments } = this.app;
    const isDue = quote && search.panelVisible && serviceAccess.designsMessage === null;
    const key = isDue ? `${payments.signInVersion}:${linkage(quote)}` : null;
    this.firstSight.follow(key, () => this.refresh());
  }

  reset(): void {
    this.errands.cancelAll();
    this.firstSight.reset();
    this.quotes.clear();
  }

  /** Reads those of the quote in sight. */
  refresh(): void {
    const { shownQuote: quote, serviceAccess } = this.app;
    const { access, designsMessage } = serviceAccess;
    if (!quote || !access || designsMessage !== null || this.isReading(quote)) return;
    const { id: estimateID, reference, customerID } = quote;
    const { organizationID } = access.zoho;
    const read = () => plandrelDesigns(access.client, { organizationID, estimateID, reference, customerID });
    this.errands.start(linkage(quote), read, {
      done: designs => this.know(quote, { designs, problem: null }),
      // A sign-in that may not list designs says so itself from now on.
      failed: error => this.know(quote, { problem: this.app.serviceAccess.designsMessage ? null : describe(error) }),
    });
    this.app.notify();
  }

  /** One that is listed for the quote in sight. */
  open(id: string): void {
    const { shownQuote: quote, options } = this.app;
    const design = quote && this.of(quote).designs?.find(design => design.id === id);
    if (design) new Task(() => options.platform.openURL(design.url));
  }

  private know(quote: DocumentRecord, news: Partial<KnownDesigns>): void {
    this.quotes.set(linkage(quote), { ...this.of(quote), ...news });
    this.app.notify();
  }
}

/** All that the service looks for designs by. */
function linkage({ id, reference, customerID }: DocumentRecord): string {
  return [id, reference, customerID ?? ""].join("\0");
}
