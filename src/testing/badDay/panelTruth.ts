import { DocumentKind } from "../../core/documents/documentKind";
import type { PanelState } from "../../core/panel/panelView";
import type { SearchMode } from "../../core/panel/searchMode";
import { RecordKind } from "../../core/records/recordKind";
import type { StandIn } from "../service/standIn";
import { falseClaims, tellsOutcome, toldIn } from "./claims";
import { SaidTwice } from "./saidTwice";
import type { Answered, Seller } from "./seller";
import type { ShopHistories } from "./shopHistories";
import { Witness } from "./witness";

/** Ms between a change of the panel and its check. */
const GLANCE = 500;
/** Ms until everything that the panel shows of a record is from the same response. */
const SETTLED = 1_000;

/** Checks each new text of a salesperson's panel against the service's records, now and earlier. */
export class PanelTruth {
  /** Outcomes that the panel already showed at the last check. */
  private before: ReadonlySet<string> = new Set();
  private reading: unknown = null;
  private readonly witness: Witness;

  constructor(
    service: StandIn,
    private readonly seller: Seller,
    private readonly histories: ShopHistories,
    private readonly fault: (...texts: readonly string[]) => void,
  ) {
    this.witness = new Witness(service, seller, histories);
    const saidTwice = new SaidTwice(service, seller, fault);
    seller.onNews = () => {
      this.witness.follow();
      saidTwice.follow();
      this.reading ??= setTimeout(() => this.read(), GLANCE);
    };
    seller.onAnswer = answered => this.hear(answered);
  }

  /** Checks each text only when it first appears, because it may be outdated later. */
  private read(): void {
    this.reading = null;
    const { state } = this.seller;
    const now = new Set<string>();
    for (const told of toldIn(state).filter(tellsOutcome)) {
      const key = `${told.about} ${told.text}`;
      if (!this.before.has(key) && !now.has(key)) this.fault(...falseClaims(told, this.witness));
      now.add(key);
    }
    this.before = now;
    // Notices over the panes must be true for as long as they are shown.
    const waiting = this.seller.app.search.panelVisible ? state.leftWork : [];
    for (const told of toldIn(waiting).filter(tellsOutcome)) this.fault(...falseClaims(told, this.witness));
    const apart = rowApart(state);
    if (apart) setTimeout(() => apart === rowApart(this.seller.state) && this.fault(apart), SETTLED);
  }

  /** Checks that the panel shows a record at least as new as the latest response that had it. */
  private hear({ app, request, text, askedAt }: Answered): void {
    const records = recordsIn(request.url, text);
    if (records.length === 0) return;
    const look = () => {
      if (app !== this.seller.app) return;
      // Waits while a list is refreshing, because the order of the responses isn't decided yet.
      const directories = [app.customers, ...Object.values(app.documents)];
      const isUndecided =
        app.itemRefresh.isRefreshing || directories.some(({ due, isRefreshing }) => due.isReading || isRefreshing);
      const old = isUndecided ? [] : records.flatMap(record => this.olderThan(askedAt, record));
      if (isUndecided) setTimeout(look, SETTLED);
      else this.fault(...old.map(each => `${each} by ${request.url}`));
    };
    setTimeout(look, SETTLED);
  }

  private olderThan(time: number, { mode, id }: Place): readonly string[] {
    const { histories } = this;
    const { app } = this.seller;
    if (mode === "items") {
      const item = app.catalog.lineItemFor(id, "");
      return item ? histories.items.untrue(item, time) : [];
    }
    if (mode === "customers") {
      const rows = [app.customers.index.row(id), app.customers.record(id)].filter(row => row !== null);
      return rows.flatMap(row => histories.customers.untrue(row, time));
    }
    const rows = [app.documents[mode].index.row(id), app.documents[mode].record(id)].filter(row => row !== null);
    return rows.flatMap(row => histories[mode].untrue(row, time));
  }
}

interface Place {
  readonly mode: SearchMode;
  readonly id: string;
}

/** Records in a response to a list, a detail view or an editor. */
function recordsIn(url: string, text: string): readonly Place[] {
  const { pathname, searchParams } = new URL(url);
  const path = searchParams.get("path")?.split("/")[0] ?? "";
  const id = searchParams.get("id");
  for (const kind of DocumentKind.allCases) {
    const edited = RecordKind.fromDocumentKind(kind);
    if (id && edited && pathname === RecordKind.path(edited)) return [{ mode: kind, id }];
    if (path === DocumentKind.endpoint(kind)) return idsIn(text, DocumentKind.idKey(kind), kind);
  }
  if (path === "contacts") return idsIn(text, "contact_id", "customers");
  // Leaves out the catalog's list, because any of its pages can get lost.
  return /^items\/\d+$/.test(searchParams.get("path") ?? "") ? idsIn(text, "item_id", "items") : [];
}

function idsIn(text: string, key: string, mode: SearchMode): readonly Place[] {
  const ids = [...text.matchAll(new RegExp(`"${key}":"(\\d+)"`, "g"))].map(([, id = ""]) => id);
  return [...new Set(ids)].map(id => ({ mode, id }));
}

/** Text of the selected row that the detail pane lacks. Null if nothing is missing. */
function rowApart({ items, customers, documents }: PanelState): string | null {
  const pane = documents ?? customers ?? items;
  const rows: readonly { readonly id: string; readonly accessibility: string }[] = pane?.rows ?? [];
  const { detail } = pane ?? {};
  const row = rows.find(({ id }) => id === detail?.id);
  if (!row || !detail) return null;
  const beside = toldIn(detail).map(({ text }) => text.toLowerCase());
  const parts = row.accessibility
    .toLowerCase()
    .split(", ")
    .filter(part => !part.endsWith(" quote"));
  const missing = parts.filter(part => !beside.some(text => text.includes(part.replace(/^qty | available.*$/, ""))));
  return missing.length > 0 ? `Only the row of ${row.accessibility} says ${missing}` : null;
}
