/*
 * Makes the input for quote pictures, from a single page to extreme texts. Lines based on
 * `KITCHEN` become picture data through `usual`, `overfull` or a direct call of `quotePicture`,
 * and `source` adds the paper, the logo and the photos. Each entry of `PICTURES` is a function, so
 * its data is built when it is called, while the logo and the kitchen lines are made once and
 * shared.
 */
import { readFileSync } from "node:fs";
import { imageDataURL } from "../../core/catalog/photoBytes";
import type { QuoteLine } from "../../core/quote/quoteLine";
import type { PicturePaper } from "../../core/quotePicture/picture";
import type { PictureData } from "../../core/quotePicture/pictureData";
import type { PictureSource } from "../../core/quotePicture/pictureSource";
import { dec } from "../../core/values/decimal";
import { quotePicture, REP } from "../records/quotePictures";
import { discount, line, tax } from "../records/quotes";
import { cabinetPicture } from "../service/shop/cabinetPicture";

/**
 * Read synchronously when the module is loaded. The path is relative to this module and not to the
 * working directory, and a missing file makes the import fail.
 */
const LOGO = imageDataURL(readFileSync(new URL("../../../assets/quote-logo.png", import.meta.url)));

/**
 * The order matters: the toe kick must stay last, because `source` leaves the last line without a
 * photo and `onePage` takes the first three lines. Amounts are strings, so they reach `dec`
 * without passing through floating point.
 */
const KITCHEN = (
  [
    ["B30_WS", 'Base cabinet 30"', "White shaker. Two doors, one drawer, soft-close hinges.", "2", "289"],
    ["DB18_WS", 'Drawer base 18"', "White shaker. Three dovetailed drawers.", "1", "342.5"],
    ["W3630_WS", 'Wall cabinet 36" × 30"', "", "3", "214"],
    ["TK8_WS", "Toe kick, 8 ft", "", "2", "24.75"],
  ] as const
).map(([sku, name, description, quantity, rate]) =>
  line({ sku, name, description, quantity: dec(quantity), rate: dec(rate) }),
);

/**
 * `kitchens(4)` gives 4 × 4 = 16 lines. The copies are the same line objects, so changing one
 * would change its repeats and `KITCHEN` too.
 */
function kitchens(count: number): readonly QuoteLine[] {
  return Array(count).fill(KITCHEN).flat();
}

function usual(lines: readonly QuoteLine[]): PictureData {
  const sheet = { prospectName: "Maria Okafor", phone: "(614) 555-0172", project: "Kitchen", number: "QT-001042" };
  return quotePicture({ draft: { lines, tax: tax(), shippingCharge: dec("95") }, sheet, rep: REP });
}

/** Picture in which every text is `words`, and every amount is huge. */
function overfull(words: string): PictureData {
  // This one line comes to about 1.2 quadrillion, which tries the width of the amount columns as
  // well as that of the texts.
  const long = {
    name: words,
    description: words,
    unit: words,
    quantity: dec("12345.6789"),
    rate: dec("98765432109.87"),
  };
  const customTax = { name: words, percentageText: "6.25" };
  // Two ordinary kitchen lines follow the long one, so that both kinds share a table. The address
  // has five lines of `words`, and the note repeats them twelve times.
  return quotePicture({
    draft: { lines: [line(long), ...KITCHEN.slice(1, 3)], discount: discount("12.5%"), shippingCharge: dec("1250") },
    sheet: { prospectName: words, phone: words, project: words, number: words, assemblyFeeText: "480", customTax },
    company: {
      name: words,
      address: `${words}\n`.repeat(5),
      phone: "(614) 555-0134",
      email: words,
      website: words,
      note: `${words} `.repeat(12),
    },
    rep: { ...REP, name: "Maximiliana Featherstonehaugh", email: "maximiliana.featherstonehaugh@quorvel.example" },
  });
}

/** Picture with photos of all items but the toe kick. */
function source(data: PictureData, paper: PicturePaper = "letter"): PictureSource {
  // Photos are keyed by SKU, so repeated kitchens share one photo for each cabinet.
  const photos = KITCHEN.slice(0, -1).map(({ sku }) => [sku, imageDataURL(cabinetPicture(sku))]);
  return { data, paper, logo: LOGO, photos: Object.fromEntries(photos) };
}

/**
 * Has spaces where a line can break, unlike the text of `hostile`.
 */
const LONG_WORDS =
  "Cabinets of Northern New England and the Maritime Provinces, Incorporated, Wholesale Division, attention José Åkerström-Nguyễn, second floor, by the loading dock behind the old foundry.";

export const PICTURES = {
  onePage: () => source(usual(KITCHEN.slice(0, 3))),
  // The draft has lines and nothing else. The logo and photos are replaced after the spread, since
  // `source` would put them back otherwise.
  bare: () => ({ ...source(quotePicture({ draft: { lines: KITCHEN } })), logo: null, photos: {} }),
  threePages: () => source(usual(kitchens(4))),
  longPage: () => source(usual(kitchens(3)), "long"),
  // 50 kitchens of four lines make 200 lines.
  mostLines: () => source(usual(kitchens(50)), "long"),
  overfull: () => source(overfull(LONG_WORDS), "a4"),
  // One word of 100,000 letters with no place to break. In the note it occurs twelve times, for
  // 1.2 million letters.
  hostile: () => source(overfull("W".repeat(100_000))),
} satisfies Record<string, () => PictureSource>;
