/**
 * Names of the forms' unsent texts, for the warning before quitting. Null if the text is so short that its loss needs
 * no warning.
 */
const FORMS = {
  holdReason: "the reason to hold a pickup",
  overrideReason: "the reason to override a check",
  closeNote: "the note on a payment link",
  closeRefund: "your answers about a refund",
  squareReview: "your review of a Square sale",
  pickupToHold: null,
  openCheck: null,
  orderSearch: null,
  historyFilter: null,
} as const;

type FormName = keyof typeof FORMS;

/** Name of a form, with the ID of its record if it has one: "closeRefund RF-1". */
export type UnsentPlace = FormName | `${FormName} ${string}`;

export function unsentName(place: string): string | null {
  return Object.entries(FORMS).find(([form]) => form === place.split(" ")[0])?.[1] ?? null;
}

/** Texts that the user has typed into forms but not sent yet. The keys are of type `UnsentPlace`. */
export type UnsentTexts = Readonly<Record<string, string>>;

export interface UnsentIntents {
  /** Stores a form's text until it is sent. An empty text deletes the entry. */
  keepUnsent(place: UnsentPlace, text: string): void;
}
