import { clip, SHOWN_LIMITS, type ShownPanel, type ShownQuote, type ShownRow } from "../../core/chatGPT/shownPanel";
import { SearchMode } from "../../core/panel/searchMode";
import { lineTotal } from "../../core/quote/quoteLine";
import { Format } from "../../core/values/format";
import type { AppModel } from "../appModel";
import { type PanelScreen, panelCover } from "./panelCover";
import type { RecordHandles } from "./recordHandles";
import { type ResultList, resultList } from "./resultList";

const MOST_ROWS = 20;
const ROWS_BEFORE_SELECTED = 10;
const MOST_DETAIL_LINES = 40;
const MOST_QUOTE_LINES = 40;
const LIMITS = SHOWN_LIMITS;

/** Describes the panel for ChatGPT. Doesn't load or change anything. */
export function shownPanel(app: AppModel, handles: RecordHandles, screen: PanelScreen): ShownPanel {
  const { search, connection } = app;
  const { mode } = search;
  const list = connection.canSearch ? resultList(app) : null;
  const selected = list ? list.ids.indexOf(list.selectedID ?? "") + 1 : 0;
  return {
    mode,
    modeTitle: SearchMode.title(mode),
    search: clip(search.records.query, LIMITS.text),
    count: list?.ids.length ?? 0,
    selected: selected || null,
    rows: list ? shownRows(list, selected, id => handles.of(mode, id)) : [],
    detail: list?.detail
      ? {
          title: clip(list.detail.title, LIMITS.text),
          lines: list.detail.lines.slice(0, MOST_DETAIL_LINES).map(line => clip(line, LIMITS.line)),
        }
      : null,
    quote: shownQuote(app, handles),
    overlay: panelCover(app, screen),
    visible: screen.isPanelVisible,
    ...(connection.isDemo && { demo: true }),
  };
}

/** At most 20 rows: the first ones, or those around the selected row if it is further down. */
function shownRows(list: ResultList, selected: number, handleOf: (id: string) => string): readonly ShownRow[] {
  const { length } = list.ids;
  const first = selected <= MOST_ROWS ? 0 : Math.min(selected - 1 - ROWS_BEFORE_SELECTED, length - MOST_ROWS);
  return list.ids.slice(first, first + MOST_ROWS).map((id, place) => {
    const { title, subtitle, info } = list.row(first + place);
    return {
      n: first + place + 1,
      id: handleOf(id),
      title: clip(title, LIMITS.text),
      subtitle: clip(subtitle, LIMITS.text),
      info: clip(info, LIMITS.text),
    };
  });
}

/** Quote as ChatGPT sees it. Null if it is both hidden and empty. */
function shownQuote({ quote }: AppModel, handles: RecordHandles): ShownQuote | null {
  const { isPresented: shown, draft, totals } = quote;
  const customer = draft.customer?.name ?? null;
  if (!shown && !customer && draft.lines.length === 0) return null;
  return {
    shown,
    customer: customer && clip(customer, LIMITS.text),
    lineCount: draft.lines.length,
    lines: draft.lines.slice(0, MOST_QUOTE_LINES).map((line, place) => ({
      n: place + 1,
      id: handles.of("line", line.sourceItemID),
      sku: clip(line.sku, LIMITS.sku),
      name: clip(line.name, LIMITS.text),
      quantity: clip(Format.quantity(line.quantity), LIMITS.quantity),
      amount: clip(quote.price(lineTotal(line)), LIMITS.amount),
    })),
    total: clip(quote.price(totals.total), LIMITS.total),
  };
}
