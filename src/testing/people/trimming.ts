import type { Files } from "../../app/storage/files";
import type { TrimSheetState } from "../../core/trim/trimView";
import { MemoryService } from "../service/memoryService";
import { finishInTessan } from "../service/quote/plandrelPage";
import { TRIM } from "../service/quote/trim";
import { showroom } from "../service/zoho/zoho";
import { Quoting } from "./quoting";

/** Base cabinets that need 84″ of toe kick. */
export const BASES = { B24_WS: 2, B36_WS: 1 };

/** Simulated user of "Toe kick & molding", for a quote with a design. */
export class Trimming extends Quoting {
  static async over(quantities: Record<string, number>, link: object = {}, files?: Files): Promise<Trimming> {
    const at = await new Trimming(new MemoryService(showroom()), files).ready();
    at.finishDesign(finishInTessan(quantities, link));
    await at.atRest();
    at.send.openTrim("shortcut");
    return at;
  }

  get sheet(): TrimSheetState {
    const { trim } = this.pane;
    if (!trim) throw new Error("Toe kick & molding isn't open.");
    return trim;
  }

  /** Ticked rows, such as "1 piece TK8_WS". */
  get ticked(): readonly string[] {
    return this.sheet.rows.filter(row => row.included).map(({ pieces, sku }) => `${pieces} ${sku}`);
  }

  /** Lines of the quote, such as "2 B24_WS". */
  get quantities(): readonly string[] {
    return this.pane.lines.map(({ quantity, title }) => `${quantity} ${title}`);
  }

  idOf(sku: string): string {
    return this.app.catalog.lineItemFor("", sku)?.id ?? "";
  }

  async set(): Promise<void> {
    this.send.setTrimOnQuote(this.sheet.version);
    await this.atRest();
  }

  /** Asks the Plandrel for the design's pieces, and waits for the response. */
  async askDesign(): Promise<void> {
    this.send.getTrimDesignCounts(this.sheet.version);
    while (this.sheet.asking) await this.atRest();
  }

  /** Asks the Plandrel for the design's pieces. The returned function lets the response arrive. */
  async askDesignAndWait(): Promise<() => void> {
    const release = this.service.hold(TRIM);
    this.send.getTrimDesignCounts(this.sheet.version);
    await this.atRest();
    return release;
  }
}
