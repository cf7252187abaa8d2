import type { ZohoRecords } from "../service/zoho/zoho";
import type { Chance } from "./chance";
import type { Seller } from "./seller";

const SECOND = 1_000;
export const CUSTOMER = "201";

export type Deed = (visit: Visit) => void | Promise<void>;

/** A salesperson at the panel, and ways to make other things happen meanwhile. */
export interface Visit {
  readonly seller: Seller;
  readonly chance: Chance;
  readonly zoho: ZohoRecords;
  /** Returns a new unique number. */
  readonly mark: () => number;
  /** Waits for a random time unless one is given, while others may change records. */
  readonly wait: (time?: number) => Promise<void>;
  /** Waits while nobody else does anything. */
  readonly rest: (time: number) => Promise<void>;
  /** Lets the other salesperson do something now. Null if they are busy. */
  readonly colleague: ((deed: Deed) => Promise<void>) | null;
  /** Makes a change in Zoho, as the office would. */
  readonly office: (change: () => void) => void;
  /** Notes that the form is saved over a colleague's change, after a warning. */
  readonly agree: (form: string) => void;
  /** True if a record in Zoho has this text, or had it earlier. */
  readonly wasInZoho: (text: string) => boolean;
  readonly fault: (text: string) => void;
}

export function lookAtItem(seller: Seller): void {
  seller.send("switchMode", "items");
  seller.send("setQuery", "");
  seller.send("selectItem", "1");
}

export function lookAtCustomer(seller: Seller): void {
  seller.send("switchMode", "customers");
  seller.send("setQuery", "");
  seller.send("selectCustomer", CUSTOMER);
}

/**
 * Saves the open editor. If a colleague was faster, reads their change and saves over it. `watch` is called before each
 * click, and the function it returns after it.
 */
export async function save(visit: Visit, text?: string, watch?: () => () => void): Promise<void> {
  const { seller, wait, agree, wasInZoho, fault } = visit;
  const texts = () =>
    JSON.stringify(seller.app.editors.open?.form, (name, value) => (name === "read" ? undefined : value)) ?? "";
  const typed = text && texts().includes(text) ? text : null; // A form whose record couldn't be read accepts no text.
  for (let presses = 0; presses < 4; presses += 1) {
    const { confirmation, showReopen, message } = seller.state.editor ?? {};
    if (message?.includes("changed since you began")) agree(texts());
    const look = watch?.();
    seller.send(confirmation ? "confirmEdit" : showReopen ? "reopenEdit" : "saveEdit");
    await wait(10 * SECOND);
    look?.();
    const { result, message: said } = seller.state.editor ?? {};
    if (typed && result && !result.isPartial && !wasInZoho(typed)) fault(`${typed} isn't in Zoho, but: ${result.text}`);
    if (typed && said?.includes(`(now “${typed}”)`)) fault(`Somebody's own ${typed} is called another's: ${said}`);
  }
  seller.send("closeEdit");
}
