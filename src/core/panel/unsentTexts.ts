/** The forms that only the page holds, as a question names what is typed there. Null: it is soon typed or chosen again. */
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

/** A form, and what it belongs to: "closeRefund RF-1". */
export type UnsentPlace = FormName | `${FormName} ${string}`;

export function unsentName(place: string): string | null {
  return Object.entries(FORMS).find(([form]) => form === place.split(" ")[0])?.[1] ?? null;
}

/** By the place of each. */
export type UnsentTexts = Readonly<Record<string, string>>;

export interface UnsentIntents {
  /** An empty text is forgotten. */
  keepUnsent(place: UnsentPlace, text: string): void;
}
