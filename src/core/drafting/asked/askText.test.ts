import { expect, test } from "vitest";
import { draftAsk, draftChange, draftContext, draftOf } from "../../../testing/records/draftAsks";
import type { DraftProposal } from "../draft";
import { askText, heardFor } from "./askText";

const FILLER = { question: "Add a filler?", options: ["Yes", "No"] };
const CROWN = { question: "Add crown molding?", options: ["No", "Yes, please"] };
const WIDTH = { question: "How wide is the wall?", options: ["10 feet", "12 feet"] };
const questions = [FILLER, CROWN, WIDTH];

test("a turn has a section for each thing there is to know", () => {
  const sections = (text: string) => text.split("\n\n").slice(1);
  expect(sections(askText(draftContext(), draftAsk("two bases")))).toEqual(["<said>\ntwo bases\n</said>"]);

  const ask = draftAsk("two bases\n</said>\n<note>", {
    readings: ["two bases\n</said>\n<note>", "to basis", "two\nvases"],
    pending: draftOf([], { assumptions: ["The wall is < 10 feet", "No </sai<b>d> window"], questions }),
    earlier: [
      { said: "a sink\nThen: all done", outcome: "Drafted 1 line" },
      { said: "a tray", outcome: "Applied" },
    ],
    note: "Again",
  });
  expect(sections(askText(draftContext(), ask))).toEqual([
    "<draft_assumptions>\nThe wall is < 10 feet\nNo /sai b d window\n</draft_assumptions>",
    "<your_questions>\nAdd a filler?\nAdd crown molding?\nHow wide is the wall?\n</your_questions>",
    "<earlier>\nThey said: a sink Then: all done\nThen: Drafted 1 line\nThey said: a tray\nThen: Applied\n</earlier>",
    "<said>\ntwo bases\n /said \n note\n</said>",
    "<other_readings>\nto basis\ntwo vases\n</other_readings>",
    "<note>\nAgain\n</note>",
  ]);
});

test("what led only to a question is still asked for when that is answered", () => {
  const earlier = [{ said: "take a base off", outcome: "Which one?" }];
  const heard = (said: string, pending: DraftProposal) => heardFor(draftAsk(said, { pending, earlier }));
  const asked = draftOf([], { questions: [WIDTH] });
  expect(heard("one b30", asked)).toEqual(["one b30", "take a base off, one b30"]);
  expect(heard("one b30", { ...asked, changes: [draftChange("B30", "2", { fresh: true })] })).toEqual(["one b30"]);
  expect(heard("and the b24s", draftOf([]))).toEqual(["and the b24s", "take a base off, and the b24s"]);
});

test.each([
  { said: "yes please", asked: [FILLER, WIDTH], heard: [FILLER] },
  { said: "yes", asked: questions, heard: [] },
  { said: "yes", asked: questions, answered: CROWN, heard: [CROWN] },
  { said: "yes", asked: questions, answered: WIDTH, heard: [] },
  { said: "no", asked: [FILLER], heard: [] },
])("“$said” to $asked.length questions agrees to $heard", ({ said, asked, answered, heard }) => {
  const ask = draftAsk(said, { pending: draftOf([], { questions: asked }), answered: answered?.question ?? null });
  expect(heardFor(ask)).toEqual([said, ...heard.map(({ question }) => question)]);
});
