import type { AddressPart } from "../../core/addresses/addressesView";
import { checkedFix } from "../../core/salesOrders/checkedFix";
import { FixForm, type SentFix } from "../../core/salesOrders/fixForm";
import { replacedTextNotice } from "../../core/salesOrders/fixTexts";
import { type CheckedChange, NOTHING } from "../../core/salesOrders/salesOrderChange";
import type { SalesOrderFix } from "../../core/salesOrders/salesOrderCheck";
import type { SalesOrderView } from "../../core/salesOrders/salesOrderView";
import { splitAtFirst } from "../../core/values/text";
import { type AddressChange, AddressPicks } from "../addresses/addressPicks";
import type { AddressService } from "../addresses/addressService";
import { clock } from "../http/runtime";

/** Corrections that the user types for one quote's sales order. */
export class QuoteFixes {
  form: FixForm;
  /**
   * Problem with the typed corrections, such as why one can't be saved. Null if there is none, or once the user
   * continues to type.
   */
  problem: string | null = null;
  /** Correction that `problem` refers to. Null for a general problem. */
  refused: SalesOrderFix | null = null;
  /**
   * Last correction sent for each field. If a response is lost, the quote's next check results show whether the
   * correction was saved.
   */
  private sent: readonly SentFix[] = [];
  /**
   * Notice that a colleague's change has replaced typed text. If the notice is no longer visible, Save shows it again
   * instead of saving.
   */
  private overwritten: string | null = null;
  /** Objects that edit the two addresses, and look up city and ZIP. */
  readonly addresses: { readonly [Part in AddressPart]: AddressPicks };

  constructor(
    view: SalesOrderView,
    service: AddressService,
    private readonly notify: () => void,
  ) {
    this.form = FixForm.of(view);
    this.addresses = { billing: this.picksFrom(service), shipping: this.picksFrom(service) };
  }

  /** True while the city and ZIP of a picked address are being looked up. Nothing can be saved during the look-up. */
  get isPlacePending(): boolean {
    return Object.values(this.addresses).some(({ isPending }) => isPending);
  }

  /**
   * Stores typed text in the form. `field` is a correction such as "email", or a part of an address such as
   * "billing.city".
   */
  type(field: string, text: string): void {
    const [part] = splitAtFirst(field, ".");
    if (part === "billing" || part === "shipping") this.addresses[part].type(field, text);
    else this.edit(FixForm.type(this.form, field, text));
  }

  shipToBilling(): void {
    this.replace(FixForm.shipToBilling(this.form));
    this.refuse(null);
  }

  /** Updates the form with newer check results. `saved` is the correction that was just saved, or null. */
  renew(view: SalesOrderView, saved: SentFix | null): void {
    const { form } = this;
    const now = FixForm.of(view);
    const landed = this.sent.filter(each => each === saved || FixForm.isSame(each.typed, now, each.fix));
    this.replace(FixForm.renewed(form, view, landed));
    this.overwritten = replacedTextNotice(form, this.form, saved?.fix ?? null);
    this.problem = this.overwritten ?? this.problem;
  }

  /**
   * Validates a correction that the user wants to save. Returns the change to send to the service, or the problem to
   * show.
   */
  checked({ fix, typed }: SentFix): CheckedChange {
    if (Object.values(this.addresses).some(picks => picks.holdsSave())) return NOTHING;
    const { overwritten } = this;
    this.overwritten = null;
    if (overwritten !== null && this.problem === null) return { change: null, problem: overwritten };
    return FixForm.isSame(this.form, typed, fix) ? checkedFix(this.form, fix, clock.now()) : NOTHING;
  }

  sending(sent: SentFix): void {
    // Saving a delivery method saves its shipping charge too.
    const both = sent.fix === "deliveryMethod" ? [sent, { ...sent, fix: "shippingCharge" } as const] : [sent];
    this.sent = [...this.sent.filter(({ fix }) => !both.some(each => each.fix === fix)), ...both];
  }

  refuse(problem: string | null, fix: SalesOrderFix | null = null): void {
    this.problem = problem;
    this.refused = fix;
    this.notify();
  }

  /** Cancels pending address look-ups. */
  forget(): void {
    for (const picks of Object.values(this.addresses)) picks.forget();
  }

  private edit(form: FixForm): void {
    this.form = form;
    this.refuse(null);
  }

  /** Replaces the form. Cancels the look-up of each address that has changed. */
  private replace(form: FixForm): void {
    for (const part of ["billing", "shipping"] satisfies AddressPart[]) {
      if (form.addresses?.[part] !== this.form.addresses?.[part]) this.addresses[part].forget();
    }
    this.form = form;
  }

  private picksFrom(service: AddressService): AddressPicks {
    const edit = (change: AddressChange) => this.edit(FixForm.typeAddresses(this.form, change));
    return new AddressPicks({ edit, fillIn: edit, refuse: message => this.refuse(message) }, service);
  }
}
