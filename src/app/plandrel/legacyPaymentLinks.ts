import { describe } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import { JSONValue, objectValue } from "../../core/values/json";
import type { ZohoRegion } from "../../core/zoho/region";
import type { FileStorage } from "../storage/persistence";

const START = "link-";
const END = ".json";

/** A payment link that an earlier version made itself, to be finished by hand. */
export interface UnfinishedPaymentLink {
  readonly id: string;
  /** The numbers of its records in Zoho Books, empty where it has none. */
  readonly quoteNumber: string;
  readonly retainerNumber: string;
  readonly invoiceNumber: string;
  /** "$1,600.00", or what it is that can't be read: a sentence or a file's name. */
  readonly amount: string;
  /** The customer has the link. False: it was still being made. */
  readonly waitingForPayment: boolean;
}

/** The payment links that an earlier version kept on this computer, a folder for each organization. */
export class LegacyPaymentLinks {
  constructor(private readonly storage: FileStorage) {}

  /** What can't be read is listed too, since it may be an unfinished one. */
  unfinished(organizationID: string, region: ZohoRegion): readonly UnfinishedPaymentLink[] {
    if (!/^\p{N}+$/u.test(organizationID)) return [];
    const folder = `payment-links/${region}-${organizationID}`;
    try {
      const files = this.storage.list(folder).filter(name => name.startsWith(START) && name.endsWith(END));
      return files.sort().flatMap(file => this.link(folder, file) ?? []);
    } catch (error) {
      const amount = `The payment links folder ${this.storage.path(folder)} couldn’t be read (${describe(error)}), so any link in it is not listed here.`;
      return [unreadable("folder", amount)];
    }
  }

  /** Null for a finished one. */
  private link(folder: string, file: string): UnfinishedPaymentLink | null {
    const id = file.slice(START.length, -END.length);
    const saved = objectValue(this.storage.readCopy(`${folder}/${file}`));
    if (!saved) return unreadable(id, file);
    const phase = typeof saved.phase === "string" ? saved.phase : "creating";
    if (phase !== "creating" && phase !== "awaitingPayment") return null;
    const amount = JSONValue.number(saved.amount);
    const currency = objectValue(saved.quote)?.currencyCode;
    return {
      id,
      quoteNumber: numberOf(saved.quote),
      retainerNumber: numberOf(saved.retainer),
      invoiceNumber: numberOf(saved.invoice),
      amount: amount ? Format.price(amount, typeof currency === "string" ? currency : "USD") : "",
      waitingForPayment: phase === "awaitingPayment",
    };
  }
}

function unreadable(id: string, amount: string): UnfinishedPaymentLink {
  return { id, quoteNumber: "", retainerNumber: "", invoiceNumber: "", amount, waitingForPayment: true };
}

function numberOf(record: unknown): string {
  const number = objectValue(record)?.number;
  return typeof number === "string" ? number : "";
}
