/*
 * Checks how `readAccount` turns the service's JSON into an account: odd or missing values fall
 * back to empty ones, but an answer without account fields is rejected. Most answers are raw JSON
 * text, so that types and escapes arrive exactly as written.
 */
import { expect, test } from "vitest";
import { drivenClient } from "../../testing/service/plandrelClient";
import { readAccount } from "./account";
import { UNREADABLE } from "./sentences";

const NOTHING = {
  email: "",
  booksOrganizationID: null,
  booksOrganizationName: null,
  configured: false,
  canOverride: false,
  assistant: null,
  rep: null,
};

// The number 700000001 becomes text, and "TRUE" counts as true for `configured`, though "true" as
// text doesn't for `canOverride`. The assistant's name may have 40 code points: 40 of "𝒜" pass
// despite taking 80 UTF-16 units, while 41 letters give null, not a shortened name.
test.each([
  { answer: '{"email":null}', account: NOTHING },
  {
    answer: `{"email":"ana@quorvel.example","booksOrganizationId":700000001,"booksOrganizationName":"Quorvel",
      "configured":"TRUE","canOverride":true,"assistant":" Sol\u00a0\\n the  Helper ","rep":{"name":"Ana","phone":"555-0134"}}`,
    account: {
      email: "ana@quorvel.example",
      booksOrganizationID: "700000001",
      booksOrganizationName: "Quorvel",
      configured: true,
      canOverride: true,
      assistant: "Sol the Helper",
      rep: { name: "Ana", phone: "555-0134", email: "" },
    },
  },
  { answer: '{"canOverride":"true","configured":"yes"}', account: NOTHING },
  { answer: `{"assistant":"${"𝒜".repeat(40)}"}`, account: { ...NOTHING, assistant: "𝒜".repeat(40) } },
  { answer: `{"assistant":"${"A".repeat(41)}"}`, account: NOTHING },
])("the account of $answer", async ({ answer, account }) => {
  const { client, service } = drivenClient();
  service.answer(200, answer);
  expect(await readAccount(client)).toEqual(account);
});

// Status 200 isn't enough. Unlike `{"email":null}` above, this answer has no account field at all.
test("an answer that says nothing of an account isn't one without an organization", async () => {
  const { client, service } = drivenClient();
  service.answer(200, { status: "Log in to the network first." });
  await expect(readAccount(client)).rejects.toMatchObject({ kind: "unavailable", message: UNREADABLE });
});
