/*
 * Checks the pictures of a quote by recording what is drawn, since texts and positions can't be
 * read back from a finished PNG. `noteMarks` wraps two canvas methods in the page, `painted`
 * pushes a source and joins the resulting images with the recorded marks, and the tests look at
 * texts, sizes and collisions. The wrappers have to be in place before the source is pushed, or
 * the first drawings would go unrecorded.
 */
import { expect, test } from "vitest";
import { CONTENT } from "../../../core/quotePicture/paper";
import type { PictureSource } from "../../../core/quotePicture/pictureSource";
import { PICTURES } from "../../states/pictureSources";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

/** Area covered by a drawn text or image. `text` is null for images. */
interface Mark {
  readonly text: string | null;
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/**
 * Exists only in the browser, where `noteMarks` sets it. The declaration lets the function
 * evaluated in `painted` use the name.
 */
declare const marks: Map<unknown, Mark[]>;

/**
 * Runs in the page, so it can't use any value of this module. The map is keyed by drawing context
 * and keeps the order in which the contexts first drew something.
 */
function noteMarks(): void {
  const marks = new Map<unknown, Mark[]>();
  const note = (surface: unknown, mark: Mark) => marks.set(surface, [...(marks.get(surface) ?? []), mark]);
  const { prototype } = OffscreenCanvasRenderingContext2D;
  const { fillText, drawImage } = prototype;
  // A regular function, because `this` has to be the context that draws. The box is that of the
  // ink: `actualBoundingBoxLeft` counts to the left of `x`, so with `x` 100, -1 on the left and 50
  // on the right it reaches from 101 to 150.
  prototype.fillText = function (text, x, y) {
    const ink = this.measureText(text);
    const [left, right] = [x - ink.actualBoundingBoxLeft, x + ink.actualBoundingBoxRight];
    const [top, bottom] = [y - ink.actualBoundingBoxAscent, y + ink.actualBoundingBoxDescent];
    // An empty text leaves no ink and would only be a mark without extent.
    if (text) note(this, { text, left, top, right, bottom });
    fillText.call(this, text, x, y);
  };
  prototype.drawImage = function (image: CanvasImageSource, ...place: number[]) {
    // Reads the arguments as position and size, the form with four numbers after the image.
    const [left = 0, top = 0, width = 0, height = 0] = place;
    note(this, { text: null, left, top, right: left + width, bottom: top + height });
    Reflect.apply(drawImage, this, [image, ...place]);
  };
  Object.assign(globalThis, { marks });
}

async function painted(source: PictureSource) {
  const { page, push } = await pages.open("painted");
  await page.evaluate(noteMarks);
  await push(source);
  await page.locator("img").first().waitFor();
  return page.evaluate(() =>
    [...document.images].map(({ src, naturalWidth: width, naturalHeight: height }, place) => {
      // The images and the contexts are matched by order alone: the second image belongs to the
      // second context that drew.
      const onPage = [...marks.values()][place] ?? [];
      // `flatMap` drops the empty array that stands for an image, so only texts remain.
      const texts = onPage.flatMap(({ text }) => text ?? []);
      const images = onPage.filter(({ text }) => text === null);
      return { isPNG: src.startsWith("data:image/png;base64,"), width, height, marks: onPage, texts, images };
    }),
  );
}

/**
 * An empty SVG that has nothing but its natural size, which is all that the layout of an image
 * needs.
 */
function picture(width: number, height: number): string {
  return `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`;
}

function touch(one: Mark, other: Mark): boolean {
  // Two marks on the same height need 6 px between them. If one ends at 100, a start at 105 counts
  // as touching and 106 doesn't.
  const apart = Math.max(other.left - one.right, one.left - other.right) >= 6;
  return !apart && one.top < other.bottom && other.top < one.bottom;
}

test("a short quote is one Letter page with all its texts and no page number", async () => {
  const source = PICTURES.onePage();
  const [page, ...others] = await painted(source);
  expect(others).toEqual([]);
  expect(page).toMatchObject({ isPNG: true, width: 1240, height: 1605 });
  expect(page?.images).toHaveLength(4);
  for (const text of [
    "QUOTE|# QT-001042|Quorvel|1200 Foundry Road",
    "Bill To|Maria Okafor|(614) 555-0172|Quote Date :|Mar 07, 2026|Project :|Kitchen|Sales Rep :|Ana Ruiz",
    '2|Drawer base 18"|SKU: DB18_WS|White shaker. Three dovetailed drawers.|1|342.50|342.50|pcs',
    "Sub Total|1,562.50|MA Sales Tax (6.25%)|97.66|Delivery|95.00|Total|$1,755.16|Notes|All cabinets are RTA",
  ]) {
    // Joining with "|" makes the order part of the test: the texts of a row have to be drawn
    // directly after one another.
    expect(page?.texts.join("|")).toContain(text);
  }
  expect(page?.texts.join()).not.toContain("Page");
});

test("of several pages the first has the customer, the last the total, and each its number", async () => {
  // Matches whole texts, so "Sub Total" isn't taken for the total.
  const telling = /^(QUOTE|Bill To|Amount|Total|Page .*)$/;
  const told = async (source: PictureSource) =>
    (await painted(source)).map(({ texts }) => texts.filter(text => telling.test(text)).join(", "));
  expect(await told(PICTURES.threePages())).toEqual([
    "QUOTE, Bill To, Amount, Page 1 of 3",
    "QUOTE, Amount, Page 2 of 3",
    "QUOTE, Amount, Total, Page 3 of 3",
  ]);
  // The last page carries only the total here. It has no "Amount", as no line of the table is left
  // for it.
  expect((await told(PICTURES.overfull())).at(-1)).toBe("QUOTE, Total, Page 2 of 2");
});

test.each(["overfull", "hostile", "mostLines"] as const)("nothing collides or leaves the page: %s", async name => {
  for (const { marks, height } of await painted({ ...PICTURES[name](), logo: picture(600, 200) })) {
    const outside = marks.filter(
      ({ left, right, bottom }) => left < CONTENT.left - 2 || right > CONTENT.right + 2 || bottom > height - 24,
    );
    // Compares by identity, since each mark would otherwise collide with itself.
    const colliding = marks.filter(mark => marks.some(other => other !== mark && touch(mark, other)));
    expect({ outside, colliding }).toEqual({ outside: [], colliding: [] });
  }
});

test("huge amounts and a long email address are printed whole", async () => {
  const source = PICTURES.overfull();
  const { lines, total, rep } = source.data;
  const whole = [lines[0]?.quantity, lines[0]?.rate, lines[0]?.amount, total.value, rep?.email];
  expect((await painted(source)).flatMap(({ texts }) => texts)).toEqual(expect.arrayContaining(whole));
});

test("a photo keeps its proportions, and an image that can't be read is left out", async () => {
  const broken = "data:image/png;base64,AAAA";
  const [page] = await painted({
    ...PICTURES.onePage(),
    logo: broken,
    photos: { B30_WS: picture(40, 20), DB18_WS: broken },
  });
  // The picture of 40 by 20 becomes 100 wide and 50 high, still two to one. It is the only mark,
  // so the unreadable logo and the other photo left no trace.
  expect(page?.images).toEqual([{ text: null, left: 130, right: 230, top: 649, bottom: 699 }]);
});
