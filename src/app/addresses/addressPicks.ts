import type { AddressPart } from "../../core/addresses/addressesView";
import { filledAddress, unitClearedByPick } from "../../core/addresses/filledAddress";
import { type AddressSuggestion, type PickedPlace, PLACE_LINES } from "../../core/addresses/place";
import { ADDRESS_KEYS, type AddressFields } from "../../core/records/addressFields";
import { isOneOf } from "../../core/values/equal";
import { splitAtFirst } from "../../core/values/text";
import type { AddressService } from "./addressService";

const PARTS = ["billing", "shipping"] as const;

type Addresses = { readonly [Part in AddressPart]: AddressFields };
type Suggestion = Pick<AddressSuggestion, "placeID" | "main">;

/** Computes new addresses for the form, from its current ones (`typed`) and those loaded from Zoho (`read`). */
export type AddressChange = (typed: Addresses, read: Addresses) => Addresses;

/** Form that holds the billing and shipping address. */
interface AddressedForm {
  /** Changes the addresses. Does nothing while the form can't be edited. */
  edit(change: AddressChange): void;
  /** Fills in an address found by the company's service, even while the user can't edit the form. */
  fillIn(change: AddressChange): void;
  /** Shows the user an error message. */
  refuse(message: string): void;
}

interface Picked extends Suggestion {
  /** Street before the user picked a suggestion. Restored if the suggestion's city and ZIP don't arrive. */
  readonly before: string;
}

/** Edits billing and shipping addresses. The city and ZIP of a picked street arrive later, from the company's service. */
export class AddressPicks {
  /** Picked streets whose city and ZIP are still being requested. The address can't be saved meanwhile. */
  private readonly waiting = new Map<AddressPart, Picked>();
  private readonly unitCleared = new Set<AddressPart>();
  private readonly line2Typed = new Set<AddressPart>();
  /** Fields typed since a suggestion was picked, such as "billing.city". The service's response doesn't overwrite them. */
  private readonly typedSince = new Set<string>();

  constructor(
    private readonly form: AddressedForm,
    private readonly service: Pick<AddressService, "place">,
  ) {}

  /** True while a picked street still lacks its city and ZIP. */
  get isPending(): boolean {
    return this.waiting.size > 0;
  }

  /** Returns true and shows a message if saving has to wait for the city and ZIP of a picked street. */
  holdsSave(): boolean {
    if (this.isPending) this.form.refuse("Tessan is still finding the rest of the address. Save again in a moment.");
    return this.isPending;
  }

  /**
   * Updates an address field with the text that the user typed. `field` is a name such as "billing.city". Other fields
   * are ignored.
   */
  type(field: string, text: string): void {
    const [part, line] = splitAtFirst(field, ".");
    if (!isOneOf(PARTS, part) || !isOneOf(ADDRESS_KEYS, line)) return;
    this.form.edit(typed => {
      this.typedSince.add(field);
      // Adding a unit after the picked street doesn't cancel the pick.
      if (line === "address" && !text.startsWith(this.waiting.get(part)?.main ?? "")) this.waiting.delete(part);
      if (line === "street2") {
        this.line2Typed.add(part);
        this.unitCleared.delete(part);
      }
      return { ...typed, [part]: { ...typed[part], [line]: text } };
    });
  }

  /** Fills in the picked street, then its city and ZIP. Returns false if city and ZIP weren't filled in. */
  async pick(part: AddressPart, suggestion: Suggestion, session: string): Promise<boolean> {
    const picked = this.begin(part, suggestion);
    if (!picked) return false;
    const place = await this.service.place(picked.placeID, session);
    if (this.waiting.get(part) !== picked) return false;
    this.waiting.delete(part);
    if (place) this.form.fillIn((typed, read) => this.filled(part, place, typed, read));
    else this.takeBack(part, picked);
    return place !== null;
  }

  /**
   * Removes picked streets whose city and ZIP are still missing. `notice` tells the user which ones. Null if there are
   * none.
   */
  withoutPending<Form extends Addresses>(form: Form): { readonly form: Form; readonly notice: string | null } {
    const waiting = PARTS.flatMap(part => {
      const picked = this.waiting.get(part);
      return picked ? [{ part, picked }] : [];
    });
    const addresses = waiting.map(({ part, picked }) => [part, withoutPicked(form[part], picked)]);
    const notice = waiting.map(({ picked }) => notFound(picked)).join(" ");
    return { form: { ...form, ...Object.fromEntries(addresses) }, notice: notice || null };
  }

  /** Ignores responses that are still pending for picked streets. */
  forget(): void {
    this.waiting.clear();
    this.unitCleared.clear();
    this.line2Typed.clear();
  }

  private begin(part: AddressPart, { placeID, main }: Suggestion): Picked | null {
    let picked: Picked | null = null;
    this.form.edit(typed => {
      picked = { placeID, main, before: this.waiting.get(part)?.before ?? typed[part].address };
      this.waiting.set(part, picked);
      for (const line of PLACE_LINES) this.typedSince.delete(`${part}.${line}`);
      return { ...typed, [part]: { ...typed[part], address: main } };
    });
    return picked;
  }

  private filled(part: AddressPart, place: PickedPlace, addresses: Addresses, read: Addresses): Addresses {
    const now = addresses[part];
    const [unitCleared, line2Typed] = [this.unitCleared.has(part), this.line2Typed.has(part)];
    const filled = filledAddress(now, place, { loaded: read[part], unitCleared, line2Typed });
    const isCleared = unitClearedByPick(now.street2, filled.street2, unitCleared);
    this.unitCleared[isCleared ? "add" : "delete"](part);
    const typed = PLACE_LINES.filter(line => this.typedSince.has(`${part}.${line}`));
    return { ...addresses, [part]: { ...filled, ...Object.fromEntries(typed.map(line => [line, now[line]])) } };
  }

  /**
   * Restores the previous street if the picked one can't be found, so that street and city match. Keeps a street that
   * the user has edited since.
   */
  private takeBack(part: AddressPart, picked: Picked): void {
    let isOpen = false;
    this.form.fillIn(typed => {
      isOpen = true;
      return { ...typed, [part]: withoutPicked(typed[part], picked) };
    });
    if (isOpen) this.form.refuse(notFound(picked));
  }
}

function withoutPicked(address: AddressFields, { main, before }: Picked): AddressFields {
  return address.address === main ? { ...address, address: before } : address;
}

function notFound({ main }: Picked): string {
  return `Tessan couldn't find out where ${main} is. Choose it again, or type the address.`;
}
