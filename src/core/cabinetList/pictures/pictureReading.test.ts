import { expect, test } from "vitest";
import { COMPANY_ITEMS } from "../../../testing/records/cabinets";
import { DEMO_ASSISTANT } from "../assist/demoAssistant";
import { matchCabinetList } from "../matchCabinetList";
import { readListPicture } from "./pictureReading";
import { listPictureSummary } from "./pictureSummary";

const JPEG = { mediaType: "image/jpeg", data: "/9j/" };
const { signal } = new AbortController();

const UNREADABLE = "Quorvel's AI's answer couldn't be read. Try again.";

test.each<{ answer: string; reading: unknown }>([
  { answer: '{"lines":["B30  x2\\n","SB36"],"note":null}', reading: { lines: ["B30 x2", "SB36"], note: null } },
  { answer: '\n```json\n{"lines":["B30"],"note":"Is it 8?"}\n```\n', reading: { lines: ["B30"], note: "Is it 8?" } },
  { answer: '```{"lines":["B30"]}```', reading: { lines: ["B30"], note: null } },
  { answer: '{"lines":["B30",7,"  "],"note":" smudged "}', reading: { lines: ["B30"], note: "Smudged." } },
  {
    answer: `{"lines":["B30"],"note":"${"smudged ".repeat(600)}"}`,
    reading: { lines: ["B30"], note: `S${"smudged ".repeat(25).trim().slice(1)}…` },
  },
  { answer: '{"lines":"B30","note":null}', reading: UNREADABLE },
  { answer: "The list has a B30.", reading: UNREADABLE },
  {
    answer: '{"lines":[],"note":"The picture shows a kitchen drawing without labels."}',
    reading:
      "Quorvel's AI didn't find a cabinet list in the picture. The picture shows a kitchen drawing without labels.",
  },
])("the answer $answer", async ({ answer, reading }) => {
  const assistant = { name: "Quorvel's AI", ask: async () => answer };
  expect(await readListPicture(JPEG, "", assistant, signal).catch(error => error.message)).toEqual(reading);
});

test("the demo's lines can be matched, and say that they are samples", async () => {
  const reading = await readListPicture(JPEG, "", DEMO_ASSISTANT, signal);
  const { lines } = matchCabinetList(reading.lines.join("\n"), COMPANY_ITEMS);
  expect(lines.map(({ status, quantity }) => `${quantity} ${status}`)).toEqual([
    ...["2 exact", "1 exact", "1 likely", "3 exact", "1 likely"],
  ]);
  expect(listPictureSummary(reading, DEMO_ASSISTANT.name)).toBe(
    "The demo read 5 lines from the picture. The demo doesn't read pictures, so these are sample lines. Check them against the picture before matching.",
  );
});
