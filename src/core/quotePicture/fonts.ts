export interface Font {
  readonly weight: number;
  /** Pixels in quote pictures, points in PDFs. */
  readonly size: number;
}

/** Returns the width of a text, in the unit of the font size. */
export type Measure = (text: string, font: Font) => number;

export const FONTS = {
  title: { weight: 300, size: 54 },
  number: { weight: 600, size: 23 },
  company: { weight: 700, size: 25 },
  body: { weight: 400, size: 22 },
  bold: { weight: 700, size: 22 },
  small: { weight: 400, size: 19 },
  smallBold: { weight: 700, size: 19 },
  total: { weight: 700, size: 26 },
  footer: { weight: 400, size: 16 },
} as const;

/** Distance from one baseline to the next, in pixels. */
export const LINE = { body: 30, small: 26 } as const;

export function cssFont({ weight, size }: Font): string {
  return `${weight} ${size}px "Helvetica Neue", Helvetica, Roboto, Arial, sans-serif`;
}
