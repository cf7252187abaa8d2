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
import { CRMRequestError, isUndone } from "../../../core/zoho/crmRequestError";
import type { ZohoSource } from "../../../core/zoho/zohoSource";
import { clock, isWithin, stopwatch } from "../../http/runtime";
import type { FileStorage } from "../../storage/persistence";
import { SentLog } from "../../storage/sentLog";

const FILE = "sent-quotes.json";

/** Zoho may still carry out a request for so long after its answer was given up. In milliseconds, like the others. */
export const LANDS_WITHIN = 30_000;
const FIRST_PAUSE = 5_000;
const LONGEST_PAUSE = 60_000;
const DAY = 86_400_000;
const WEEK = 7 * DAY;

const NOT_YET = "Zoho Books may still get this quote, so it isn't sent again for half a minute.";

/** A quote that was sent to Books, which hasn't said what has become of it. */
export interface OpenSend extends SentQuote {
  readonly content: string;
  /** Whose quote it is, and where. Absent when nobody knows any more. */
  readonly customerName?: string;
  readonly organizationID?: string;
  /** What came of it, while the composer has another quote. It is still this one's if that comes back. */
  foundID?: string;
  /** The customer has got another quote since, so nobody has to make this one again. */
  isReplaced?: boolean;
  /** The time for which nobody has waited for the answer any more. Absent for one that left before the app was started, maybe right before. */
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

/**
 * The only way by which a quote gets to Books. It knows what was sent without an answer, and a quote of the same content
 * doesn't leave before Books has been asked for that one: no matter who composes it, or what became of the composer since.
 */
export class QuoteSending {
  private readonly log: SentLog<OpenSend>;
  /** The quotes that have come of the others. */
  private readonly known = new Set<string>();
  private readonly sinceStart = stopwatch();

  constructor(
    storage: FileStorage,
    /** Books has got the quote, or had it already. Nobody else hears of each. */
    private readonly onMade: (id: string, quote: Partial<DocumentRecord>) => void,
  ) {
    this.log = new SentLog(storage, FILE, { member: "sends", isEntry: isOpenSend });
  }

  /** The send that this quote may be in Books by, or null. */
  openSend(draft: QuoteDraft): OpenSend | null {
    return this.log.entries.find(send => isOf(send, draft)) ?? null;
  }

  /** One that nobody has heard of since, whatever the composer has by now, and that is none of the others. Or null. */
  unheardSend(organizationID: string, others: readonly QuoteDraft[] = []): OpenSend | null {
    const isUnheard = (send: OpenSend) => send.organizationID === organizationID && !send.foundID;
    return this.log.entries.find(send => isUnheard(send) && !others.some(draft => isOf(send, draft))) ?? null;
  }

  /**
   * Gives the quote as Books has it. What has to be done around the request itself is done by `around`. Where a colleague may
   * have made it as well, `since` is the first day of that.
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

  /** Somebody signs out. Until the app ends it still knows. */
  forget(): void {
    this.log.removeAll();
  }

  /** One that may be in Books, though nothing here says so. Or one that a person has seen there, changed since. */
  remember(draft: QuoteDraft, since: string | null = null, isSeen = false): void {
    const send = this.openSend(draft) ?? this.begin(draft, since ?? "", { sinceGivenUp: () => LANDS_WITHIN });
    if (isSeen) this.keep(this.log.entries.map(each => (each === send ? { ...each, isSeen } : each)));
  }

  /**
   * Looks until it is settled. Null: Books doesn't have it, and won't get it any more. One that `isWanted` by nobody when
   * it is found stays open for whoever puts that quote together again.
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
    const send = this.begin(draft, calendarDate(clock.now() - DAY), whose); // Books' day may be another than here.
    try {
      const estimate = await createEstimate(source, draft);
      this.end(send, estimate);
      this.tellOf(estimate, send);
      return estimate;
    } catch (error) {
      if (isUndone(error)) {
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
   * For one that nobody here knows to have been sent. A colleague may have made it. While the file can't be read,
   * and for a week after it was damaged, it may also be one that only the file knew of.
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

  /** Fails while Books may still get it, or can't be asked. */
  private async lookFor(source: ZohoSource, send: OpenSend, isWanted = () => true): Promise<CreatedEstimate | null> {
    const { sinceGivenUp = this.log.entries.includes(send) ? this.sinceStart : null } = send;
    const isOver = !sinceGivenUp || sinceGivenUp() >= LANDS_WITHIN; // As the look begins.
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

  /** It is on the disk before the quote leaves. Where that fails, the app knows for as long as it runs. */
  private keep(open: readonly OpenSend[]): void {
    this.log.entries = open;
    this.log.trySave();
  }
}

/** Nobody chooses a quote's deal. One that has none yet, or none any more, may still be the one that was sent with it. */
function isOf(send: OpenSend, draft: QuoteDraft): boolean {
  const { crmDealID } = savedTerms(send);
  const isOfDeal = !crmDealID || !draft.crmDealID || crmDealID === draft.crmDealID;
  return isOfDeal && contentsOf(draft).includes(send.content);
}

const contentOf = (draft: QuoteDraft): string => contentsOf(draft)[0];

/**
 * What makes it the same quote for its customer, of whom no other organization has the ID. In any order of its lines. The
 * second and the third are what earlier versions of the app have saved.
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
