/*
 * Sends requests through a driven client, so that `isNotOffered` judges errors as `send` really
 * throws them. The body decides with both statuses, but in opposite directions.
 */
import { expect, test } from "vitest";
import { drivenClient } from "../../testing/service/plandrelClient";
import { isNotOffered } from "./plandrelError";

const WEB_PAGE = "<html>";

// With 404, a JSON answer means that just the record is missing. With 403, it shows that the
// service itself refused.
test.each([
  { what: "doesn't know the request", status: 404, answer: WEB_PAGE, isAbsent: true },
  { what: "doesn't have the record", status: 404, answer: { error: "No such quote." }, isAbsent: false },
  { what: "doesn't tell this person", status: 403, answer: { error: "Ask your manager." }, isAbsent: true },
  { what: "is hidden behind a web filter", status: 403, answer: WEB_PAGE, isAbsent: false },
])("what is asked of a service that $what", async ({ status, answer, isAbsent }) => {
  const { client, service } = drivenClient();
  service.answer(status, answer);
  const error = await client.send({ method: "GET", path: "/" }).catch(failure => failure);
  expect(isNotOffered(error)).toBe(isAbsent);
});
