/*
 * Runs reading, saving and removing of the account's appearance against a driven client. Each test
 * sets the answer with `service.answer`, calls a route function, and checks what it returns or how
 * it rejects. The answer has to be set before the call that receives it, so the order of these
 * pairs matters. One client can take several such pairs in a row.
 */
import { expect, test } from "vitest";
import { drivenClient } from "../../testing/service/plandrelClient";
import { UNTOUCHED } from "./appearanceDocument";
import { readAppearance, removeAppearance, saveAppearance } from "./appearanceRoutes";

const signalOf = () => new AbortController().signal;
const COPY = {
  appearance: { appearance: { textSize: 1.2, themes: [] }, mode: "dark" },
  revision: 7,
  updatedAt: 1.7e12,
};

test("the account's copy is read from any of the maker's apps, and once", async () => {
  const { client, service } = drivenClient();
  service.answer(200, { account: { ...COPY, updatedBy: "plandrel" } });
  const copy = await readAppearance(client, null, signalOf());
  expect(copy).toMatchObject({ document: { appearance: { textSize: 1.2 }, mode: "dark" }, updatedBy: "the Plandrel" });
  service.answer(200, { account: COPY });
  // `toBe` compares identity. Revision and `updatedAt` match the known copy, so that same object
  // comes back, and the absent `updatedBy` is not looked at.
  expect(await readAppearance(client, copy, signalOf())).toBe(copy);
  service.answer(200, { account: null });
  expect(await readAppearance(client, copy, signalOf())).toBeNull();
});

// An empty answer leaves `account` undefined, which is unreadable. Only an explicit null means
// that the account has no appearance.
test.each([
  ["no account", {}],
  ["a list", { account: { ...COPY, appearance: [] } }],
  ["no settings", { account: { ...COPY, appearance: { mode: "dark" } } }],
  ["no word about themes", { account: { ...COPY, appearance: { appearance: { textSize: 1.2 }, mode: "dark" } } }],
  ["revision 0", { account: { ...COPY, revision: 0 } }],
  ["revision 1.5", { account: { ...COPY, revision: 1.5 } }],
])("an answer with %s can't be used", async (_, answer) => {
  const { client, service } = drivenClient();
  service.answer(200, answer);
  await expect(readAppearance(client, null, signalOf())).rejects.toThrow("appearance settings Tessan could not read");
});

test("a save is one canonical text, and says what became of it", async () => {
  const { client, service } = drivenClient();
  const save = () => saveAppearance(client, UNTOUCHED, 6, signalOf());
  service.answer(200, { account: COPY });
  expect(await save()).toMatchObject({ kind: "done", copy: { revision: 7 } });
  expect(service.requests[0]?.body).toMatch(
    /^{"appearance":{"appearance":{"active":"preset:quorvel",.*},"baseRevision":6}$/,
  );
  service.answer(409, { code: "appearance_conflict", account: COPY });
  expect(await save()).toMatchObject({ kind: "conflict", copy: { revision: 7 } });
  service.answer(413, { error: "Too large." });
  expect(await save()).toEqual({ kind: "refused", message: "Too large." });
  // 429 lies between 400 and 499 but is thrown, because a retry may succeed. The 413 above
  // resolves to "refused" instead.
  service.answer(429, { error: "Busy." });
  await expect(save()).rejects.toThrow("Busy.");
  service.answer(404, "<p>Not found");
  await expect(save()).rejects.toThrow("Your settings stay on this device.");
});

test("a copy that is gone already needs no removal", async () => {
  const { client, service } = drivenClient();
  // A null account in the conflict is passed on as a null copy and isn't parsed, so it can't fail
  // as unreadable.
  service.answer(409, { code: "appearance_conflict", account: null });
  expect(await removeAppearance(client, 7, signalOf())).toEqual({ kind: "conflict", copy: null });
});
