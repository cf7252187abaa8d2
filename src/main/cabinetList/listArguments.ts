const LONGEST_OPENING = 64;

/** No assistant's quote is ever under review, so only a sheet that the person opened is the current one. */
export function isCurrentSheet(serial: unknown): boolean {
  return serial === null || serial === undefined;
}

export function isListOpening(opening: unknown): opening is string {
  return typeof opening === "string" && opening !== "" && opening.length <= LONGEST_OPENING;
}

export function isWhole(value: unknown): value is number {
  return Number.isInteger(value);
}
