import { expect, test } from "vitest";
import { drivenClient } from "../../testing/plandrelClient";
import { readAccount } from "./account";

const NOTHING = {
  email: "",
  booksOrganizationID: null,
  booksOrganizationName: null,
  configured: false,
  canOverride: false,
  assistant: null,
  rep: null,
};

test.each([
  { answer: "{}", account: NOTHING },
  {
    answer: `{"email":"ana@quorvel.example","booksOrganizationId":700000001,"booksOrganizationName":"Quorvel",
      "configured":"TRUE","canOverride":true,"assistant":"Sol","rep":{"name":"Ana","phone":"555-0134"}}`,
    account: {
      email: "ana@quorvel.example",
      booksOrganizationID: "700000001",
      booksOrganizationName: "Quorvel",
      configured: true,
      canOverride: true,
      assistant: "Sol",
      rep: { name: "Ana", phone: "555-0134", email: "" },
    },
  },
  { answer: '{"canOverride":"true","configured":"yes"}', account: NOTHING },
])("the account of $answer", async ({ answer, account }) => {
  const { client, service } = drivenClient();
  service.answer(200, answer);
  expect(await readAccount(client)).toEqual(account);
});
