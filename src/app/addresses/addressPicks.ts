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

/** `read` has the addresses as they were read. */
export type AddressChange = (typed: Addresses, read: Addresses) => Addresses;

/** The form that the addresses are in. */
interface AddressedForm {
  /** Changes the addresses, unless nothing can be typed now. */
  edit(change: AddressChange): void;
  /** The same for an answer, which lands whatever keeps people from typing. */
  fillIn(change: AddressChange): void;
  /** Says why something can't be done. */
  refuse(message: string): void;
}

interface Picked extends Suggestion {
  /** The street that was there before, of which the address still has the town. */
  readonly before: string;
}

/**
 * How the addresses of an editor are typed, and filled from suggestions: the street at once, and the rest when it is
 * known where that is. What is typed meanwhile stays.
 */
export class AddressPicks {
  /** The streets whose places haven't come yet. Nothing is saved meanwhile. */
  private readonly waiting = new Map<AddressPart, Picked>();
  private readonly unitCleared = new Set<AddressPart>();
  private readonly line2Typed = new Set<AddressPart>();
  /** Fields such as "billing.city", since the last pick there. */
  private readonly typedSince = new Set<string>();

  constructor(
    private readonly form: AddressedForm,
    private readonly service: Pick<AddressService, "place">,
  ) {}

  /** An address is half filled, and can't be saved. */
  get isPending(): boolean {
    return this.waiting.size > 0;
  }

  /** For a save. It says why, until the address is there. */
  holdsSave(): boolean {
    if (this.isPending) this.form.refuse("Tessan is still finding the rest of the address. Save again in a moment.");
    return this.isPending;
  }

  /** "billing.city". Any other field is left alone. */
  type(field: string, text: string): void {
    const [part, line] = splitAtFirst(field, ".");
    if (!isOneOf(PARTS, part) || !isOneOf(ADDRESS_KEYS, line)) return;
    this.form.edit(typed => {
      this.typedSince.add(field);
      // Whoever adds a unit to the street still means the place.
      if (line === "address" && !text.startsWith(this.waiting.get(part)?.main ?? "")) this.waiting.delete(part);
      if (line === "street2") {
        this.line2Typed.add(part);
        this.unitCleared.delete(part);
      }
      return { ...typed, [part]: { ...typed[part], [line]: text } };
    });
  }

  /** True once the rest of the address is there. */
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

  /** The addresses without the streets that still wait for their towns, and what to say of those. */
  resting<Form extends Addresses>(form: Form): { readonly form: Form; readonly notice: string | null } {
    const waiting = PARTS.flatMap(part => {
      const picked = this.waiting.get(part);
      return picked ? [{ part, picked }] : [];
    });
    const addresses = waiting.map(({ part, picked }) => [part, withoutPicked(form[part], picked)]);
    const notice = waiting.map(({ picked }) => notFound(picked)).join(" ");
    return { form: { ...form, ...Object.fromEntries(addresses) }, notice: notice || null };
  }

  /** Another record is in the form, or the same one as it is now. */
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

  /** The new street without its town would be no address. One that was typed further stays, with a word about it. */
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
