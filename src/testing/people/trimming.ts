import type { Files } from "../../app/storage/files";
import type { TrimSheetState } from "../../core/trim/trimView";
import { MemoryService } from "../service/memoryService";
import { finishInTessan } from "../service/quote/plandrelPage";
import { TRIM } from "../service/quote/trim";
import { showroom } from "../service/zoho/zoho";
import { Quoting } from "./quoting";

/** 84″ of toe kick. */
export const BASES = { B24_WS: 2, B36_WS: 1 };

/** Somebody with Toe kick & molding open over a design's quote, in the showroom. */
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

  /** "1 piece TK8_WS" for each kind that is ticked. */
  get ticked(): readonly string[] {
    return this.sheet.rows.filter(row => row.included).map(({ pieces, sku }) => `${pieces} ${sku}`);
  }

  /** "2 B24_WS" for each line. */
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

  /** Done when the design has answered, or failed to. */
  async askDesign(): Promise<void> {
    this.send.getTrimDesignCounts(this.sheet.version);
    while (this.sheet.asking) await this.atRest();
  }

  /** Gives the function that lets the answer go. */
  async askDesignAndWait(): Promise<() => void> {
    const release = this.service.hold(TRIM);
    this.send.getTrimDesignCounts(this.sheet.version);
    await this.atRest();
    return release;
  }
}
