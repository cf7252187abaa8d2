/*
 * Runs the shrinking loop with a fake encoder, which returns a text over the limit for a set
 * number of attempts and then one that fits. The encoder notes the size and quality it is given. A
 * row passes if the final attempt and the returned picture are the expected ones.
 */
import { expect, test } from "vitest";
import { MAX_PICTURE } from "../../../../core/appearance/themePicture";
import { LARGEST_PICTURE } from "../../../../testing/records/themes";
import { shrunkPicture } from "./shrunkPicture";

const TOO_LONG = `${LARGEST_PICTURE}AAAA`;

// `failures` is the number of attempts that come out too long. Five qualities are tried per size,
// so 4 failures end at 0.45 in the first size, and 5 reach the next size: floor(1600 × 0.75) =
// 1200. 99 is more than the loop ever tries in those rows, so it ends with null.
test.each([
  { what: "stays as good as it can be", size: [4000, 3000], failures: 0, last: [1600, 1200, 0.85] },
  { what: "is never enlarged", size: [800, 600], failures: 0, last: [800, 600, 0.85] },
  { what: "gets worse before it gets smaller", size: [4000, 3000], failures: 4, last: [1600, 1200, 0.45] },
  { what: "gets smaller when the worst is too long", size: [4000, 3000], failures: 5, last: [1200, 900, 0.85] },
  { what: "keeps a pixel of its short side", size: [1600, 1], failures: 5, last: [1200, 1, 0.85] },
  { what: "is given up at 48 pixels", size: [64, 32], failures: 99, last: [48, 24, 0.45] },
  { what: "isn't tried smaller than 48 pixels", size: [40, 40], failures: 99, last: [40, 40, 0.45] },
] as const)("a picture $what", async ({ size: [width, height], failures, last }) => {
  const attempts: unknown[] = [];
  // The attempt is noted before the comparison, so the count includes it: with no failures, 1 > 0
  // makes the first one fit.
  const made = await shrunkPicture({ width, height }, (size, quality) => {
    attempts.push([size.width, size.height, quality]);
    return attempts.length > failures ? LARGEST_PICTURE : TOO_LONG;
  });
  expect(TOO_LONG.length).toBeGreaterThan(MAX_PICTURE);
  expect({ made, last: attempts.at(-1) }).toEqual({ made: failures === 99 ? null : LARGEST_PICTURE, last });
});
