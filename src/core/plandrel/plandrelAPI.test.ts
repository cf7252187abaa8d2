import { expect, test } from "vitest";
import { PlandrelAPI } from "./plandrelAPI";

test.each([
  { address: "https://plandrel.example", isTrusted: true },
  { address: "HTTPS://plandrel.example/", isTrusted: true },
  { address: "http://127.0.0.1:4000", isTrusted: "on this computer" },
  { address: "http://localhost/", isTrusted: "on this computer" },
  { address: "http://plandrel.example", isTrusted: false },
  { address: "http://localhost.example:4000", isTrusted: false },
  { address: "http://localhost@plandrel.example", isTrusted: false },
  { address: "https://plandrel.example:8443", isTrusted: false },
  { address: "https://sam:secret@plandrel.example", isTrusted: false },
  { address: "https://plandrel.example/api", isTrusted: false },
  { address: "https://plandrel.example?", isTrusted: false },
  { address: "https://plandrel.example#", isTrusted: false },
  { address: "https://", isTrusted: false },
  { address: "plandrel.example", isTrusted: false },
])("the service's address may be $address: $isTrusted", ({ address, isTrusted }) => {
  const sentence = "The Plandrel address must be an HTTPS address without a path, port, or credentials.";
  const check = (allowLocal: boolean) => () => PlandrelAPI.validateBaseURL(address, allowLocal);
  if (isTrusted === true) expect(check(false)).not.toThrow();
  else expect(check(false)).toThrow(sentence);
  if (isTrusted) expect(check(true)).not.toThrow();
  else expect(check(true)).toThrow(sentence);
});

test("the browser is sent to the service with all that it needs to know", () => {
  expect(PlandrelAPI.authorizationURL("https://plandrel.example/", "a-state", "a-challenge")).toBe(
    "https://plandrel.example/oauth/authorize?response_type=code&client_id=quorvel-tessan" +
      "&redirect_uri=com.quorvel.tessan://plandrel/callback" +
      "&scope=payments%20assistant%20designs.read%20sales.orders%20zoho%20skelda.capture%20offline_access" +
      "&state=a-state&code_challenge=a-challenge&code_challenge_method=S256&resource=https://plandrel.example",
  );
  expect(() => PlandrelAPI.authorizationURL("https://plandrel.example", "", "a-challenge")).toThrow(
    "Could not prepare the Plandrel sign-in. Try again.",
  );
});

const CALLBACK = "com.quorvel.tessan://plandrel/callback";
const MATCHING = "state=a-state&iss=https%3A%2F%2Fplandrel.example";

function code(callback: string, state = "a-state"): string {
  return PlandrelAPI.authorizationCode(callback, state, "https://plandrel.example/");
}

test("the browser's answer has the code", () => {
  expect(code(`${CALLBACK}?code=a%2Bcode&${MATCHING}`)).toBe("a+code");
  expect(code(`COM.Quorvel.Tessan://plandrel/callback?${MATCHING}&code=a-code`)).toBe("a-code");
});

test.each([
  {
    sentence: "The sign-in response was not addressed to this app. Start signing in again.",
    callbacks: [
      `com.quorvel.tessan://Plandrel/callback?code=a-code&${MATCHING}`,
      `com.quorvel.tessan://plandrel/callback/?code=a-code&${MATCHING}`,
      `https://plandrel/callback?code=a-code&${MATCHING}`,
      `${CALLBACK}?code=a-code&${MATCHING}#`,
      "",
    ],
  },
  {
    sentence: "The sign-in response did not match this sign-in attempt. Start signing in again.",
    callbacks: [
      CALLBACK,
      `${CALLBACK}?code=a-code&state&iss=https://plandrel.example`,
      `${CALLBACK}?code=a-code&state=another&iss=https://plandrel.example`,
      `${CALLBACK}?code=a-code&${MATCHING}&state=a-state`,
      `${CALLBACK}?code=a-code&${MATCHING}&c%6Fde=another`,
    ],
  },
  {
    sentence: "The sign-in response did not come from the Plandrel. Start signing in again.",
    callbacks: [
      `${CALLBACK}?code=a-code&state=a-state`,
      `${CALLBACK}?code=a-code&state=a-state&iss=https://plandrel.example.org`,
      `${CALLBACK}?error=access_denied&state=a-state`,
    ],
  },
  {
    sentence: "The Plandrel sign-in was cancelled. You can sign in again when ready.",
    callbacks: [`${CALLBACK}?error=access_denied&${MATCHING}`],
  },
  {
    sentence:
      "This Plandrel isn't updated for this version of Tessan yet. Ask your administrator to update the Plandrel, then sign in again.",
    callbacks: [`${CALLBACK}?error=invalid_scope&${MATCHING}`],
  },
  {
    sentence: "The Plandrel could not complete sign-in. Try again.",
    callbacks: [`${CALLBACK}?error=server_error&code=a-code&${MATCHING}`, `${CALLBACK}?error&${MATCHING}`],
  },
  {
    sentence: "The Plandrel did not return an authorization code. Sign in again.",
    callbacks: [`${CALLBACK}?${MATCHING}`, `${CALLBACK}?code=&${MATCHING}`],
  },
])("an answer of the browser is refused: $sentence", ({ sentence, callbacks }) => {
  for (const callback of callbacks) expect(() => code(callback), callback).toThrow(sentence);
});

test("without a sign-in that waits, no answer matches", () => {
  expect(() => code(`${CALLBACK}?code=a-code&state=&iss=https://plandrel.example`, "")).toThrow("did not match");
});
