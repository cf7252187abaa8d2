/*
 * Feeds made-up service responses and saved data to the two decoders and compares the resulting
 * `PlandrelConnection`, or the error. Token responses pass through a driven transport first, so
 * `decodeTokens` gets them in the form that a request delivers. The failure cases matter most,
 * because the session deletes the saved sign-in on "signedOut" but keeps it on "unavailable".
 */
import { expect, test } from "vitest";
import { connectionWith, drivenTransport, tokenAnswer } from "../../testing/service/plandrel";
import { decodePlandrelConnection, decodeTokens, type PlandrelConnection } from "./plandrelConnection";

const NOW = 1_000_000;

/**
 * The last two arguments are different sentences, so that a test can tell a refused sign-in from
 * an unconfirmed one by its message.
 */
async function decoded(status: number, body: string | object): Promise<PlandrelConnection> {
  const service = drivenTransport();
  service.answer(status, body);
  const response = await service.transport({ url: "", method: "POST", headers: {} });
  return decodeTokens(response, "https://plandrel.example", NOW, "Sign in again.", "Not confirmed.");
}

// `lasts` is in seconds, after the limits of 60 and 3600. A life of 10 is raised to 60, while 90
// stays and gives an expiry of 1,000,000 + 90 * 1000 = 1,090,000. Scope words must match exactly:
// "designs" is not "designs.read" and "Zoho" is not "zoho", so the last case keeps just `payments`
// and `salesOrders`. Its double space yields an empty word, which matches nothing.
test.each([
  { what: "all of it", changes: {}, lasts: 3600, grants: {} },
  { what: "a short life", changes: { expires_in: 10 }, lasts: 60, grants: {} },
  { what: "a long life", changes: { expires_in: "86400" }, lasts: 3600, grants: {} },
  { what: "no life", changes: { expires_in: null }, lasts: 3600, grants: {} },
  { what: "a word in capitals", changes: { token_type: "BEARER", expires_in: 90 }, lasts: 90, grants: {} },
  {
    what: "other grants",
    changes: { scope: "designs Zoho payments  sales.orders" },
    lasts: 3600,
    grants: { assistant: false, designs: false, zoho: false, skeldaCapture: false },
  },
])("an answer with tokens makes a sign-in: $what", async ({ changes, lasts, grants }) => {
  expect(await decoded(200, tokenAnswer(changes))).toEqual(
    connectionWith({
      baseURL: "https://plandrel.example",
      accessToken: "access-2",
      refreshToken: "refresh-2",
      accessExpires: NOW + lasts * 1000,
      ...grants,
    }),
  );
});

// A missing scope is read as "", which splits into one empty word, so no access right is assumed.
test("an answer that names no grants gives none", async () => {
  const { payments, assistant, designs, salesOrders, zoho, skeldaCapture } = await decoded(
    200,
    tokenAnswer({ scope: undefined }),
  );
  expect([payments, assistant, designs, salesOrders, zoho, skeldaCapture]).not.toContain(true);
});

// The order of the checks shows here. An unreadable body is reported before the status is looked
// at, so a 400 with a web page is "unreadable", and 429 or 503 is "busy" whatever the error code.
// Of the codes, just `invalid_grant` may end the sign-in.
test.each([
  { status: 400, body: { error: "invalid_grant" }, kind: "signedOut", message: "Sign in again." },
  { status: 400, body: { error: "invalid_request" }, kind: "unavailable", message: "Not confirmed." },
  { status: 401, body: { error: "invalid_client" }, kind: "unavailable", message: "Not confirmed." },
  { status: 403, body: { error: { code: 403, reason: "Blocked" } }, kind: "unavailable", message: "Not confirmed." },
  { status: 429, body: {}, kind: "unavailable", message: "busy" },
  { status: 503, body: {}, kind: "unavailable", message: "busy" },
  { status: 400, body: "<h1>Bad gateway</h1>", kind: "unavailable", message: "unreadable" },
  { status: 200, body: "[]", kind: "unavailable", message: "unreadable" },
  { status: 200, body: tokenAnswer({ refresh_token: "" }), kind: "unavailable", message: "incomplete" },
  { status: 200, body: tokenAnswer({ access_token: null }), kind: "unavailable", message: "incomplete" },
  { status: 200, body: tokenAnswer({ token_type: "mac" }), kind: "unavailable", message: "incomplete" },
])("$status with $body is $kind", async ({ status, body, kind, message }) => {
  await expect(decoded(status, body)).rejects.toMatchObject({ kind, message: expect.stringContaining(message) });
});

test("a saved sign-in is read back, and refused when it is damaged", () => {
  // The trip through JSON drops keys that are undefined, so `payments: undefined` stands for a
  // missing field.
  const saved = (changes: object) => JSON.parse(JSON.stringify({ ...connectionWith(), ...changes }));
  expect(decodePlandrelConnection(saved({}))).toEqual(connectionWith());
  const { skeldaCapture: _, ...withoutCapture } = connectionWith({ zoho: false });
  // An optional right counts only if it is exactly `true`, so the text "true" is read as false
  // instead of making the data damaged. `toStrictEqual` also checks that a false `skeldaCapture`
  // leaves no key behind.
  expect(decodePlandrelConnection(saved({ zoho: "true", skeldaCapture: false }))).toStrictEqual(withoutCapture);
  for (const damaged of [null, [], saved({ payments: undefined }), saved({ accessExpires: "1000" })]) {
    expect(() => decodePlandrelConnection(damaged)).toThrow(
      "The saved Plandrel sign-in is not in the expected format.",
    );
  }
});
