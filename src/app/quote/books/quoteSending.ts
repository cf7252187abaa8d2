import type { DocumentRecord } from "../../../core/documents/document";
import { checkCancellation, sleep } from "../../../core/http/http";
import type { CreatedEstimate } from "../../../core/quote/books/booksRecords";
import { createEstimate } from "../../../core/quote/books/createEstimate";
import {
  findEstimate,
  type QuoteTerms,
  type SentQuote,
  savedTerms,
  sentQuote,
  termsOf,
} from "../../../core/quote/books/findEstimate";
import { Draft, type QuoteDraft } from "../../../core/quote/quoteDraft";
import { calendarDate } from "../../../core/values/calendarDate";
import { describe, TessanError } from "../../../core/values/errors";
import { isObject } from "../../../core/values/json";
import { onceForEach } from "../../../core/values/once";
import { isDecimal, isFlag, isText, listOf, orMissing, orNull, recordOf, type Shape } from "../../../core/values/shape";
import { CRMRequestError, certainlyFailed } from "../../../core/zoho/crmRequestError";
import type { ZohoSource } from "../../../core/zoho/zohoSource";
import { clock, isWithin, stopwatch } from "../../http/runtime";
import type { FileStorage } from "../../storage/persistence";
import { SentLog } from "../../storage/sentLog";

const FILE = "sent-quotes.json";

/** Ms during which Zoho may still carry out a request after the app stopped waiting for its answer. */
export const LANDS_WITHIN = 30_000;
const FIRST_PAUSE = 5_000;
const LONGEST_PAUSE = 60_000;
const DAY = 86_400_000;
const WEEK = 7 * DAY;

const NOT_YET = "Zoho Books may still get this quote, so it isn't sent again for half a minute.";

/** Quote that was sent to Books, but whose creation isn't confirmed. */
export interface OpenSend extends SentQuote {
  readonly content: string;
  /** Name of the customer and ID of the Books organization, to tell the user the result later. Missing if unknown. */
  readonly customerName?: string;
  readonly organizationID?: string;
  /**
   * ID of the quote in Books, if it was found while another quote was in the composer. Used when this quote returns to
   * the composer.
   */
  foundID?: string;
  /**
   * True if a newer quote was created for the same customer. If this one is missing in Books, the user isn't asked to
   * create it again.
   */
  isReplaced?: boolean;
  /** Ms since the app stopped waiting for an answer. Missing if the quote wasn't sent since the app was started. */
  sinceGivenUp?: () => number;
}

type Write = () => Promise<CreatedEstimate>;

const areTerms: Shape<Partial<QuoteTerms>> = (value): value is Partial<QuoteTerms> =>
  isObject(value) && Object.values(value).every(isText);

const isOpenSend = recordOf<OpenSend>({
  customerID: isText,
  lines: listOf(
    recordOf<SentQuote["lines"][number]>({
      booksItemID: orNull(isText),
      name: orMissing(isText),
      quantity: isDecimal,
      rate: orNull(isDecimal),
    }),
  ),
  terms: orMissing(areTerms),
  discount: orMissing(isText),
  shipping: orMissing(isText),
  dealID: orMissing(isText),
  since: isText,
  until: orMissing(isText),
  others: listOf(isText),
  content: isText,
  customerName: orMissing(isText),
  organizationID: orMissing(isText),
  foundID: orMissing(isText),
  isSeen: orMissing(isFlag),
  isReplaced: orMissing(isFlag),
  sinceGivenUp: value => value === undefined,
});

/** Sends quotes to Books. All quotes must be sent through this class, because it prevents duplicates there. */
export class QuoteSending {
  private readonly log: SentLog<OpenSend>;
  /** IDs of quotes that this app has created or found in Books. A search for another quote skips them. */
  private readonly known = new Set<string>();
  private readonly sinceStart = stopwatch();

  constructor(
    storage: FileStorage,
    /** Called for each quote that was created or found in Books. */
    private readonly onMade: (id: string, quote: Partial<DocumentRecord>) => void,
  ) {
    this.log = new SentLog(storage, FILE, { member: "sends", isEntry: isOpenSend });
  }

  /** Unconfirmed request that may have created this quote in Books. Null if there is none. */
  openSend(draft: QuoteDraft): OpenSend | null {
    return this.log.entries.find(send => isOf(send, draft)) ?? null;
  }

  /**
   * Returns a quote that was sent to Books, but that Zoho never confirmed. Skips the quotes in `others`. Null if there
   * is none.
   */
  otherOpenSend(organizationID: string, others: readonly QuoteDraft[] = []): OpenSend | null {
    const isOpenHere = (send: OpenSend) => send.organizationID === organizationID && !send.foundID;
    return this.log.entries.find(send => isOpenHere(send) && !others.some(draft => isOf(send, draft))) ?? null;
  }

  /**
   * Creates the quote in Books, unless it is already there. If `since` is set, also looks for an equal quote by a
   * colleague from that day on.
   */
  async send(
    source: ZohoSource,
    draft: QuoteDraft,
    around: (write: Write) => Promise<CreatedEstimate> = write => write(),
    since: string | null = null,
  ): Promise<CreatedEstimate> {
    this.log.tryAgain();
    const before = this.openSend(draft);
    const found = await (before ? this.lookFor(source, before) : this.lookForUnknown(source, draft, since));
    return found ?? around(() => this.create(source, draft));
  }

  /** Deletes the file with the unconfirmed requests on sign-out. They stay in memory until the app ends. */
  forget(): void {
    this.log.removeAll();
  }

  /**
   * Records that Books may already have the quote, so that `send` searches for it first. `isSeen` is true if the user
   * has seen it there.
   */
  remember(draft: QuoteDraft, since: string | null = null, isSeen = false): void {
    const send = this.openSend(draft) ?? this.begin(draft, since ?? "", { sinceGivenUp: () => LANDS_WITHIN });
    if (isSeen) this.keep(this.log.entries.map(each => (each === send ? { ...each, isSeen } : each)));
  }

  /**
   * Searches Books until it is certain whether it has the quote. Null if it hasn't. If `isWanted` returns false, stores
   * the quote's ID for later.
   */
  async settle(source: ZohoSource, send: OpenSend, isWanted: () => boolean): Promise<CreatedEstimate | null> {
    for (let pause = FIRST_PAUSE; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
      try {
        return await this.lookFor(source, send, isWanted);
      } catch {
        await sleep(pause, source.signal);
      }
    }
  }

  private async create(source: ZohoSource, draft: QuoteDraft): Promise<CreatedEstimate> {
    const { organizationID } = source;
    const whose = { customerName: draft.customer?.name ?? "", organizationID, sinceGivenUp: () => 0 };
    const send = this.begin(draft, calendarDate(clock.now() - DAY), whose); // Books may use a time zone where it is still yesterday.
    try {
      const estimate = await createEstimate(source, draft);
      this.end(send, estimate);
      this.tellOf(estimate, send);
      return estimate;
    } catch (error) {
      if (certainlyFailed(error)) {
        this.end(send, null);
        throw error;
      }
      send.sinceGivenUp = stopwatch();
      checkCancellation(source.signal);
      const found = await this.lookFor(source, send).catch(() => null);
      if (found) return found;
      throw error;
    }
  }

  /**
   * Searches Books for a quote that this app has no record of sending. A colleague may have created it, or the record
   * was lost.
   */
  private async lookForUnknown(
    source: ZohoSource,
    draft: QuoteDraft,
    since: string | null,
  ): Promise<CreatedEstimate | null> {
    const content = contentOf(draft);
    const looks: OpenSend[] = [];
    if (since !== null) looks.push({ ...sentQuote(draft, since), content });
    const lostAt = this.log.trouble ? clock.now() : this.log.lostAt;
    if (lostAt !== null && isWithin(lostAt, WEEK)) {
      looks.push({ ...sentQuote(draft, calendarDate(lostAt - WEEK)), content, until: calendarDate(lostAt) });
    }
    try {
      for (const look of looks) {
        const found = await this.lookFor(source, look);
        if (found) return found;
      }
      return null;
    } catch (error) {
      checkCancellation(source.signal);
      throw CRMRequestError.unsent(describe(error));
    }
  }

  /** Searches Books once for a sent quote whose creation was never confirmed. Throws if Books may still create it. */
  private async lookFor(source: ZohoSource, send: OpenSend, isWanted = () => true): Promise<CreatedEstimate | null> {
    const { sinceGivenUp = this.log.entries.includes(send) ? this.sinceStart : null } = send;
    const isOver = !sinceGivenUp || sinceGivenUp() >= LANDS_WITHIN; // Checked before the search, since a quote could arrive during it.
    const foundForOthers = this.log.entries.flatMap(({ foundID }) =>
      foundID && foundID !== send.foundID ? [foundID] : [],
    );
    const found = await findEstimate(source, { ...send, others: [...send.others, ...this.known, ...foundForOthers] });
    if (!found && !isOver) throw TessanError.message(NOT_YET);
    if (found) this.tellOf(found, send);
    const isTaken = isWanted();
    if (found && !isTaken) {
      send.foundID = found.id;
      this.log.trySave();
    } else this.end(send, found);
    return found;
  }

  private tellOf({ id, number, status, total }: CreatedEstimate, { customerID, customerName }: OpenSend): void {
    this.onMade(id, {
      number,
      status,
      customerID,
      ...(total && { total }),
      ...(customerName && { customer: customerName }),
      date: calendarDate(clock.now()),
    });
  }

  private begin(draft: QuoteDraft, since: string, whose: Partial<OpenSend> = {}): OpenSend {
    const sent = sentQuote(draft, since);
    const others = [...sent.others, ...this.known];
    const send: OpenSend = { ...sent, ...whose, others, content: contentOf(draft) };
    this.keep([...this.log.entries, send]);
    return send;
  }

  private end(send: OpenSend, estimate: CreatedEstimate | null): void {
    if (estimate) {
      this.known.add(estimate.id);
      for (const other of this.log.entries) other.isReplaced ||= other.customerID === send.customerID;
    }
    this.keep(this.log.entries.filter(each => each !== send));
  }

  /** Saves the list of unconfirmed requests on disk. If that fails, the list stays in memory and is saved later. */
  private keep(open: readonly OpenSend[]): void {
    this.log.entries = open;
    this.log.trySave();
  }
}

/** True if this request was sent to create this quote. A CRM deal that was added or removed since makes no difference. */
function isOf(send: OpenSend, draft: QuoteDraft): boolean {
  const { crmDealID } = savedTerms(send);
  const isOfDeal = !crmDealID || !draft.crmDealID || crmDealID === draft.crmDealID;
  return isOfDeal && contentsOf(draft).includes(send.content);
}

const contentOf = (draft: QuoteDraft): string => contentsOf(draft)[0];

/**
 * Returns keys that are equal for quotes with equal content. All but the first key have the formats of earlier app
 * versions.
 */
const contentsOf = onceForEach((draft: QuoteDraft): readonly [string, string, string] => {
  const lines = draft.lines.map(({ sku, name, quantity, rate }) => [sku || name, quantity, rate]);
  const sorted = lines.map(line => JSON.stringify(line)).toSorted();
  const head = [draft.customer?.id, draft.location?.id, Draft.total(draft)];
  const { crmDealID: _, ...terms } = termsOf(draft);
  return [
    JSON.stringify([...head, sorted, terms]),
    JSON.stringify([...head, sorted]),
    JSON.stringify([...head, lines]),
  ];
});
