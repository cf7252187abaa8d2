import type { ZohoRecords } from "../service/zoho/zoho";
import type { Chance } from "./chance";
import type { Seller } from "./seller";

const SECOND = 1_000;
export const CUSTOMER = "201";

export type Deed = (visit: Visit) => void | Promise<void>;

/** Somebody at the panel, and what goes on around them. */
export interface Visit {
  readonly seller: Seller;
  readonly chance: Chance;
  readonly zoho: ZohoRecords;
  /** No two are the same. */
  readonly mark: () => number;
  /** For a while of any length, unless it is given. Others go on with their work. */
  readonly wait: (time?: number) => Promise<void>;
  /** While nobody else does anything. */
  readonly rest: (time: number) => Promise<void>;
  /** Somebody else at their panel does this now. Null while they are at something themselves. */
  readonly colleague: ((deed: Deed) => Promise<void>) | null;
  /** The office does this in Zoho. */
  readonly office: (change: () => void) => void;
  /** They know what they save this over. */
  readonly agree: (form: string) => void;
  /** Whether one of Zoho's records has this text, or has had it. */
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
 * Whoever is told that somebody else was quicker looks again, and saves theirs over that. `watch` is called before each press,
 * and what it gives once that has had its effect.
 */
export async function save(visit: Visit, text?: string, watch?: () => () => void): Promise<void> {
  const { seller, wait, agree, wasInZoho, fault } = visit;
  const texts = () =>
    JSON.stringify(seller.app.editors.open?.form, (name, value) => (name === "read" ? undefined : value)) ?? "";
  const typed = text && texts().includes(text) ? text : null; // A record that couldn't be read takes none.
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
