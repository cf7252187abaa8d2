import type { AddressPart } from "../../core/addresses/addressesView";
import { filledAddress, unitClearedByPick } from "../../core/addresses/filledAddress";
import { type AddressSuggestion, type PickedPlace, PLACE_LINES } from "../../core/addresses/place";
import { ADDRESS_KEYS, type AddressFields } from "../../core/records/addressFields";
import { isOneOf } from "../../core/values/equal";
import { splitAtFirst } from "../../core/values/text";
import { DraftPicks } from "./draftPicks";

const PARTS = ["billing", "shipping"] as const;

type Addresses = { readonly [Part in AddressPart]: AddressFields };
type Suggestion = Pick<AddressSuggestion, "placeID" | "main">;

interface Picked extends Suggestion {
  /** The street that was there before, of which the address still has the town. */
  readonly before: string;
}

/**
 * How the addresses of an editor are typed, and filled from suggestions: the street at once, and the rest when it is
 * known where that is. What is typed meanwhile stays.
 */
export class AddressPicks {
  private readonly waiting = new DraftPicks<AddressPart, Picked>((part, picked) => this.takeBack(part, picked));
  private readonly unitCleared = new Set<AddressPart>();
  private readonly line2Typed = new Set<AddressPart>();
  /** Fields such as "billing.city", since the last pick there. */
  private readonly typedSince = new Set<string>();

  constructor(
    /** Changes the addresses of the form, unless nothing can be changed now. `read` has them as they were read. */
    private readonly edit: (change: (typed: Addresses, read: Addresses) => Addresses) => void,
    /** Says why something can't be done. */
    private readonly refuse: (message: string) => void,
  ) {}

  /** An address is half filled, and can't be saved. */
  get isPending(): boolean {
    return this.waiting.isPending;
  }

  /** For a save. It says why, until the address is there. */
  holdsSave(): boolean {
    if (this.isPending) this.refuse("Tessan is still finding the rest of the address. Save again in a moment.");
    return this.isPending;
  }

  /** "billing.city". Any other field is left alone. */
  type(field: string, text: string): void {
    const [part, line] = splitAtFirst(field, ".");
    if (!isOneOf(PARTS, part) || !isOneOf(ADDRESS_KEYS, line)) return;
    this.edit(typed => {
      this.typedSince.add(field);
      // Whoever adds a unit to the street still means the place.
      if (line === "address") this.waiting.take(part, ({ main }) => !text.startsWith(main));
      if (line === "street2") {
        this.line2Typed.add(part);
        this.unitCleared.delete(part);
      }
      return { ...typed, [part]: { ...typed[part], [line]: text } };
    });
  }

  begin(part: AddressPart, picked: Suggestion): void {
    this.edit(typed => {
      const before = this.waiting.take(part)?.before ?? typed[part].address;
      this.waiting.begin(part, { ...picked, before });
      for (const line of PLACE_LINES) this.typedSince.delete(`${part}.${line}`);
      return { ...typed, [part]: { ...typed[part], address: picked.main } };
    });
  }

  /** Null for a place that can't be found out. */
  fill(part: AddressPart, place: PickedPlace | null, { placeID, main }: Suggestion): void {
    const picked = this.waiting.take(part, each => each.placeID === placeID && each.main === main);
    if (picked && place) {
      this.edit((typed, read) => ({ ...typed, [part]: this.filled(part, place, typed[part], read[part]) }));
    } else if (picked) this.takeBack(part, picked);
  }

  /** The addresses without the streets that still wait for their towns, and what to say of those. */
  resting<Form extends Addresses>(form: Form): { readonly form: Form; readonly notice: string | null } {
    const waiting = PARTS.flatMap(part => {
      const picked = this.waiting.held(part);
      return picked ? [{ part, picked }] : [];
    });
    const addresses = waiting.map(({ part, picked }) => [part, withoutPicked(form[part], picked)]);
    const notice = waiting.map(({ picked }) => notFound(picked)).join(" ");
    return { form: { ...form, ...Object.fromEntries(addresses) }, notice: notice || null };
  }

  /** Another record is in the form, or the same one as it is now. */
  forget(): void {
    for (const part of PARTS) this.waiting.take(part);
    this.unitCleared.clear();
    this.line2Typed.clear();
  }

  private filled(part: AddressPart, place: PickedPlace, now: AddressFields, read: AddressFields): AddressFields {
    const [unitCleared, line2Typed] = [this.unitCleared.has(part), this.line2Typed.has(part)];
    const filled = filledAddress(now, place, { loaded: read, unitCleared, line2Typed });
    const isCleared = unitClearedByPick(now.street2, filled.street2, unitCleared);
    this.unitCleared[isCleared ? "add" : "delete"](part);
    const typed = PLACE_LINES.filter(line => this.typedSince.has(`${part}.${line}`));
    return { ...filled, ...Object.fromEntries(typed.map(line => [line, now[line]])) };
  }

  /** The new street without its town would be no address. One that was typed further stays, with a word about it. */
  private takeBack(part: AddressPart, picked: Picked): void {
    let isOpen = false;
    this.edit(typed => {
      isOpen = true;
      return { ...typed, [part]: withoutPicked(typed[part], picked) };
    });
    if (isOpen) this.refuse(notFound(picked));
  }
}

function withoutPicked(address: AddressFields, { main, before }: Picked): AddressFields {
  return address.address === main ? { ...address, address: before } : address;
}

function notFound({ main }: Picked): string {
  return `Tessan couldn't find out where ${main} is. Choose it again, or type the address.`;
}
