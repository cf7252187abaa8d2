import { expect, test } from "vitest";
import { handOffTitle } from "../../core/assistants/handOffReview";
import { handOff, quoteTextFor } from "../../testing/records/handOff";
import { QuoteHandOffInbox } from "./quoteHandOffInbox";

const NOON = Date.UTC(2026, 5, 1, 12);

function titleIn({ pending }: QuoteHandOffInbox): string | null {
  return pending && handOffTitle(pending);
}

test("the latest quote waits, and none takes its place at once or under an old prompt", () => {
  const inbox = new QuoteHandOffInbox();
  expect(inbox.receive(handOff(), NOON)).toEqual({ status: "shown" });
  expect(inbox.receive(handOff(["1 B15", "1 B18"]), NOON + 4_999)).toEqual({ status: "throttled" });
  expect(titleIn(inbox)).toBe("An AI assistant sent a quote with 1 line for Acme.");
  expect(inbox.note).toBeNull();

  const first = inbox.pending;
  expect(inbox.receive(handOff(["1 B15", "1 B18"], quoteTextFor("Bo")), NOON + 5_000)).toEqual({ status: "replaced" });
  expect(titleIn(inbox)).toBe("An AI assistant sent a quote with 2 lines for Bo.");
  expect(inbox.note).toBe("It took the place of an earlier one that was still waiting.");

  expect(inbox.take(first?.id ?? 0)).toBeNull();
  const { pending } = inbox;
  expect(inbox.take(pending?.id ?? 0)).toBe(pending);
  expect([inbox.pending, inbox.note]).toEqual([null, null]);
  expect(inbox.receive(handOff(), NOON - 60_000)).toEqual({ status: "shown" }); // The computer's clock was set back.
});

test("a quote that Import can't read is refused, and keeps no other out", () => {
  const inbox = new QuoteHandOffInbox();
  const reason = "Unable to import quote. Paste the complete text produced by Copy text, starting with Quote.";
  expect(inbox.receive(handOff(["1 B30"], "Hello"), NOON)).toEqual({ status: "refused", reason });
  expect(inbox.receive(handOff(), NOON)).toEqual({ status: "shown" });
});
