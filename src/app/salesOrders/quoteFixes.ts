import type { AddressPart } from "../../core/addresses/addressesView";
import { checkedFix } from "../../core/salesOrders/checkedFix";
import { FixForm, type SentFix } from "../../core/salesOrders/fixForm";
import { givenWay } from "../../core/salesOrders/fixTexts";
import { type CheckedChange, NOTHING } from "../../core/salesOrders/salesOrderChange";
import type { SalesOrderFix } from "../../core/salesOrders/salesOrderCheck";
import type { SalesOrderView } from "../../core/salesOrders/salesOrderView";
import { splitAtFirst } from "../../core/values/text";
import { type AddressChange, AddressPicks } from "../addresses/addressPicks";
import type { AddressService } from "../addresses/addressService";
import { clock } from "../http/runtime";

/** What is typed to put one quote's sales order right. */
export class QuoteFixes {
  form: FixForm;
  /** Why something can't be sent or filled in, until the person goes on. */
  problem: string | null = null;
  /** The fix that it is about, where it stands. */
  refused: SalesOrderFix | null = null;
  /** The last of each kind. Its answer may be lost. */
  private sent: readonly SentFix[] = [];
  /**
   * What somebody had typed where others have changed something. Whoever has typed on since may have added it to theirs, so the
   * next save only says so.
   */
  private overwritten: string | null = null;
  /** Each address is filled by itself, since one can begin anew alone. */
  readonly addresses: { readonly [Part in AddressPart]: AddressPicks };

  constructor(
    view: SalesOrderView,
    service: AddressService,
    private readonly notify: () => void,
  ) {
    this.form = FixForm.of(view);
    this.addresses = { billing: this.picksFrom(service), shipping: this.picksFrom(service) };
  }

  /** An address is half filled, and nothing is saved meanwhile. */
  get isPlacePending(): boolean {
    return Object.values(this.addresses).some(({ isPending }) => isPending);
  }

  /** A kind of fix, or a part of an address such as "billing.city". */
  type(field: string, text: string): void {
    const [part] = splitAtFirst(field, ".");
    if (part === "billing" || part === "shipping") this.addresses[part].type(field, text);
    else this.edit(FixForm.type(this.form, field, text));
  }

  shipToBilling(): void {
    this.replace(FixForm.shipToBilling(this.form));
    this.refuse(null);
  }

  /** Newer checks are there, perhaps because that fix was saved. */
  renew(view: SalesOrderView, saved: SentFix | null): void {
    const { form } = this;
    const now = FixForm.of(view);
    const landed = this.sent.filter(each => each === saved || FixForm.isSame(each.typed, now, each.fix));
    this.replace(FixForm.renewed(form, view, landed));
    this.overwritten = givenWay(form, this.form, saved?.fix ?? null);
    this.problem = this.overwritten ?? this.problem;
  }

  /** Nothing, where something else has come to stand there since it was sent. */
  checked({ fix, typed }: SentFix): CheckedChange {
    if (Object.values(this.addresses).some(picks => picks.holdsSave())) return NOTHING;
    const { overwritten } = this;
    this.overwritten = null;
    if (overwritten !== null && this.problem === null) return { change: null, problem: overwritten };
    return FixForm.isSame(this.form, typed, fix) ? checkedFix(this.form, fix, clock.now()) : NOTHING;
  }

  sending(sent: SentFix): void {
    // The charge goes with the delivery.
    const both = sent.fix === "deliveryMethod" ? [sent, { ...sent, fix: "shippingCharge" } as const] : [sent];
    this.sent = [...this.sent.filter(({ fix }) => !both.some(each => each.fix === fix)), ...both];
  }

  refuse(problem: string | null, fix: SalesOrderFix | null = null): void {
    this.problem = problem;
    this.refused = fix;
    this.notify();
  }

  /** Nobody waits for a place any longer. */
  forget(): void {
    for (const picks of Object.values(this.addresses)) picks.forget();
  }

  private edit(form: FixForm): void {
    this.form = form;
    this.refuse(null);
  }

  /** The streets that were picked for an address go with it. */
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
