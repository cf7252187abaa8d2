import type { AddressRequests } from "../../core/addresses/addressesView";
import { type AddressSuggestion, addressInput } from "../../core/addresses/place";
import { uuid } from "../../core/values/text";

const PAUSE = 250;

type Ask<Name extends keyof AddressRequests> = (
  ...asked: Parameters<AddressRequests[Name]>
) => Promise<ReturnType<AddressRequests[Name]>>;

/** What the suggestions of a window's streets come from. */
export interface AddressSource {
  readonly suggest: Ask<"addressSuggestions">;
  /** There never are any. */
  isOff: boolean;
}

/** Looks for the street that is typed in one field, whenever the typing pauses. */
export class StreetSearch {
  private session = uuid();
  /** Grows with whatever makes the answer that is under way an old one. */
  private turn = 0;
  private pause: unknown = null;

  constructor(
    private readonly source: AddressSource,
    private readonly show: (suggestions: readonly AddressSuggestion[]) => void,
  ) {}

  /** What was found before stays in sight until there is an answer. */
  type(street: string): void {
    this.stop();
    if (this.source.isOff || addressInput(street) === null) this.show([]);
    else this.pause = setTimeout(() => this.look(street), PAUSE);
  }

  stop(): void {
    clearTimeout(this.pause as number);
    this.turn += 1;
  }

  /** For the street that was picked. The next one is another search. */
  endSession(): string {
    const { session } = this;
    this.session = uuid();
    return session;
  }

  private async look(street: string): Promise<void> {
    const { turn } = this;
    const found = await this.source.suggest(street, this.session).catch(() => []);
    this.source.isOff ||= found === null;
    if (turn === this.turn) this.show(found ?? []);
  }
}
