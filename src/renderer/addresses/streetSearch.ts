import type { AddressRequests } from "../../core/addresses/addressesView";
import { type AddressSuggestion, addressInput } from "../../core/addresses/place";
import { uuid } from "../../core/values/text";

const PAUSE = 250;

type Ask<Name extends keyof AddressRequests> = (
  ...asked: Parameters<AddressRequests[Name]>
) => Promise<ReturnType<AddressRequests[Name]>>;

/** Source of street suggestions, shared by all address fields of a window. */
export interface AddressSource {
  readonly suggest: Ask<"addressSuggestions">;
  /** True if the service doesn't support suggestions. */
  isOff: boolean;
}

/** Searches for matching addresses when the user pauses while typing a street. */
export class StreetSearch {
  private session = uuid();
  /** Number of the latest search. Responses to earlier searches are ignored. */
  private turn = 0;
  private pause: unknown = null;

  constructor(
    private readonly source: AddressSource,
    private readonly show: (suggestions: readonly AddressSuggestion[]) => void,
  ) {}

  /**
   * Starts a search for the typed street after a short pause. Clears the suggestions if the text can't be searched,
   * such as when it is too short.
   */
  type(street: string): void {
    this.stop();
    if (this.source.isOff || addressInput(street) === null) this.show([]);
    else this.pause = setTimeout(() => this.look(street), PAUSE);
  }

  stop(): void {
    clearTimeout(this.pause as number);
    this.turn += 1;
  }

  /** Returns the session ID for looking up the picked street. The next search gets a new ID. */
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
