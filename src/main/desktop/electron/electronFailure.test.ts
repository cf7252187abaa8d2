/*
 * Checks that Electron's network errors lead to the right sentence for the user, and that
 * `syscall` is added only where the request can't have been sent.
 */
import { expect, test } from "vitest";
import { networkErrorMessage } from "../../http/network";
import { electronFailure } from "./electronFailure";

// A lost network appears twice: if the computer was online at the start, the request may have been
// sent. `ERR_CONNECTION_RESET` isn't in the table, so it keeps its own name as code.
test.each([
  { name: "ERR_NAME_NOT_RESOLVED", sentence: /hostname could not be found/, isUnconnected: true },
  { name: "ERR_PROXY_CONNECTION_FAILED", sentence: /^Could not connect/, isUnconnected: true },
  { name: "ERR_TIMED_OUT", sentence: /timed out/, isUnconnected: false },
  { name: "ERR_CERT_AUTHORITY_INVALID", sentence: /^An SSL error/, isUnconnected: false },
  { name: "ERR_INTERNET_DISCONNECTED", sentence: /offline/, isUnconnected: false },
  { name: "ERR_INTERNET_DISCONNECTED", wasOnline: false, sentence: /offline/, isUnconnected: true },
  { name: "ERR_CONNECTION_RESET", sentence: /connection was lost/, isUnconnected: false },
])("$name, isUnconnected: $isUnconnected", ({ name, wasOnline = true, sentence, isUnconnected }) => {
  const failure = electronFailure(new Error(`net::${name}`), wasOnline);
  expect(networkErrorMessage(failure)).toMatch(sentence);
  expect("syscall" in failure).toBe(isUnconnected);
});
