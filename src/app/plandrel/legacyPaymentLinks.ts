import { describe } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import { JSONValue, objectValue } from "../../core/values/json";
import type { ZohoRegion } from "../../core/zoho/region";
import type { FileStorage } from "../storage/persistence";

const START = "link-";
const END = ".json";

/** Unfinished payment link from an earlier app version. The user has to finish it by hand. */
export interface UnfinishedPaymentLink {
  readonly id: string;
  /** Numbers of the link's records in Zoho Books. Empty for a record that doesn't exist. */
  readonly quoteNumber: string;
  readonly retainerNumber: string;
  readonly invoiceNumber: string;
  /** Amount to pay, such as "$1,600.00". For an unreadable file, its name. For an unreadable folder, an error message. */
  readonly amount: string;
  /**
   * True if the customer may already have the link. Also true if its file is unreadable. False if the link was still
   * being created.
   */
  readonly waitingForPayment: boolean;
}

/** Reads the payment links that an earlier app version saved on this computer. */
export class LegacyPaymentLinks {
  constructor(private readonly storage: FileStorage) {}

  /**
   * Returns the saved payment links that aren't paid yet. Includes unreadable files, because they may contain such a
   * link.
   */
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

  /** Reads a payment link from its file. Null if the link is finished. */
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
