import { expect, test } from "vitest";
import { type ChatGPTStatus, SIGN_IN_FIRST } from "./chatGPTLink";
import { chatGPTBadge, chatGPTWindowState } from "./chatGPTState";

const OFF: ChatGPTStatus = { state: "off", email: "sam@quorvel.example", problem: null, last: null };
const SEARCHED = { by: "Sam", summary: "Next result" };
const MOVED = "ChatGPT control moved to Tessan on another computer.";

test.each<{ what: string; status: Partial<ChatGPTStatus>; isPreview?: boolean; shows: object }>([
  {
    what: "signed out",
    status: { email: null, problem: SIGN_IN_FIRST },
    shows: { isOn: false, isUnavailable: true, status: SIGN_IN_FIRST, problem: null, offersSignIn: true },
  },
  {
    what: "in a preview",
    status: { email: null },
    isPreview: true,
    shows: { isUnavailable: true, status: expect.stringMatching(/^PR previews/), offersSignIn: false },
  },
  {
    what: "ended by another computer",
    status: { problem: MOVED },
    shows: { isOn: false, isUnavailable: false, status: expect.stringMatching(/^Off\./), problem: MOVED },
  },
  {
    what: "connecting again",
    status: { state: "connecting", problem: "The Plandrel is busy.", last: SEARCHED },
    shows: {
      ...{ isOn: true, isUnavailable: false, problem: "The Plandrel is busy." },
      ...{ status: "Connecting to the Plandrel…", last: "Last: Next result." },
    },
  },
  {
    what: "on before the account was read",
    status: { state: "on", email: "" },
    shows: { status: expect.stringContaining("as your Plandrel account, can show") },
  },
])("$what, the window shows it", ({ status, isPreview = false, shows }) =>
  expect(chatGPTWindowState({ ...OFF, ...status }, isPreview)).toMatchObject(shows),
);

test("the panel's badge names whoever asked, where that is known", () => {
  const of = (by: string) => chatGPTBadge({ ...OFF, state: "on", last: { ...SEARCHED, by } })?.lastInFull;
  expect([of("Sam"), of(""), chatGPTBadge(OFF)]).toEqual(["Sam: Next result", "Next result", null]);
});
