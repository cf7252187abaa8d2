/*
 * Drives the message sheet with keys and clicks, and compares what the page shows with what
 * reached the `Messaging` object behind it. The first tests open the sheet through `writing` or
 * `repeating` and call `answer` at chosen points, so the order of key presses and replies is part
 * of each test. Sent emails are counted in `at.went.emails`, and the page's requests are read with
 * `asked`. The last two tests have no `Messaging` object: they push prepared states straight to a
 * panel page.
 */
import { expect, test } from "vitest";
import { Messaging } from "../../people/messaging";
import { LARGE_TEXT, WINDOWS } from "../../shot";
import { MESSAGES, sentMessages } from "../../states/messageStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { pagesForTests } from "../pagesForTests";
import { focused, openComposer, press } from "../quote/composerPage";
import { spilling } from "../sight";

const pages = pagesForTests();

async function writing(channel: "email" | "text") {
  const at = await Messaging.at("invoices");
  await at.open(channel);
  return { at, ...(await openComposer(pages, at)) };
}

/** Opens an email that the customer was already sent a moment ago. */
async function repeating() {
  const at = await Messaging.at("invoices");
  await at.open("email");
  // This email has to go before the sheet opens again, because sending the same one a second time
  // is what brings up the "Send again" question the tests below rely on.
  await at.press();
  await at.open("email");
  return { at, ...(await openComposer(pages, at)) };
}

test("what the person sees is what is sent, however late the answers come", async () => {
  const { at, page, answer } = await writing("email");
  expect(await focused(page)).toBe("Email address");
  await press(page, "Control+a");
  await page.keyboard.type("bob@mail.example");
  await press(page, "Tab End");
  await page.keyboard.type(", as agreed");
  // Lets answers in between two pieces of typing. A page that filled its fields from them would
  // lose ", as agreed", which was typed before they came.
  await answer(3);
  await page.keyboard.type(" today");
  await press(page, "Control+Enter");
  // Typed after sending, so it must reach neither the field nor the email: both are expected to
  // end in "today".
  await page.keyboard.type(" or tomorrow");
  expect(await page.getByLabel("Subject").inputValue()).toBe("Invoice INV-501 from Quorvel, as agreed today");
  await answer();
  await at.atRest();
  expect(at.went.emails).toMatchObject([
    { to: ["bob@mail.example"], subject: "Invoice INV-501 from Quorvel, as agreed today" },
  ]);
  await answer();
  // Waits for "attached" rather than visible, as a status may be there for screen readers without
  // being seen.
  await page.getByRole("status").getByText("Email sent to bob@mail.example").waitFor({ state: "attached" });
});

test("begins where it always does, unless somebody has written in it and comes back", async () => {
  const { at, page, answer } = await writing("email");
  const lookAway = async () => {
    await answer();
    // Two Tabs lead from the address past the subject to the message, so each visit ends in the
    // message field. The first return still begins at the address: moving the focus alone isn't
    // remembered. After the "x" is typed, the second return begins where the person left.
    await press(page, "Tab Tab Escape");
    await answer();
    await page.locator("dialog[open]").waitFor({ state: "detached" });
    await at.open("email"); // Zoho's response arrives before the page draws the form.
    await answer();
  };
  await lookAway();
  expect(await focused(page)).toBe("Email address");
  await page.keyboard.type("x");
  await lookAway();
  expect(await focused(page)).toBe("Message");
});

// Each case presses twice in its own way on an email that was already sent. `told` is how many
// "too quick" notices must be open afterwards: a held key is one long press and gets none, while a
// separate second press gets one.
test.each([
  {
    what: "a held key",
    told: 0,
    press: async ({ page, answer }: Awaited<ReturnType<typeof repeating>>) => {
      await page.keyboard.down("Control");
      await page.keyboard.down("Enter");
      await answer();
      // A second `down` without an `up` in between is a repeat of the held key, and by now the
      // answer has had time to bring up the question.
      await page.keyboard.down("Enter");
    },
  },
  {
    what: "a second press before the question shows",
    told: 1,
    press: ({ page }: Awaited<ReturnType<typeof repeating>>) => press(page, "Control+Enter Control+Enter"),
  },
  {
    what: "a second press as the question shows",
    told: 1,
    press: async ({ page, answer }: Awaited<ReturnType<typeof repeating>>) => {
      await page.evaluate(() => {
        const enter = new KeyboardEvent("keydown", { key: "Enter", ctrlKey: true, bubbles: true });
        // The observer runs right after the page adds the warning, sooner than a key press sent
        // from the test could arrive. It disconnects before it dispatches, so that later changes
        // to the page don't press Enter again.
        const pressed = new MutationObserver(() => {
          if (!document.querySelector(".message-notes .warning")) return;
          pressed.disconnect();
          document.activeElement?.dispatchEvent(enter);
        });
        pressed.observe(document, { subtree: true, childList: true });
      });
      await press(page, "Control+Enter");
      await answer();
    },
  },
  {
    what: "a held Enter on the button",
    told: 0,
    press: async ({ page, answer }: Awaited<ReturnType<typeof repeating>>) => {
      await page.getByRole("button", { name: "Send email" }).focus();
      await page.keyboard.down("Enter");
      await answer();
      await page.keyboard.down("Enter");
    },
  },
  {
    what: "a double click",
    told: 1,
    press: async ({ page, answer }: Awaited<ReturnType<typeof repeating>>) => {
      await page.getByRole("button", { name: "Send email" }).hover();
      // Counts of 1 and 2 make the browser see a double click. The answer after the first click
      // lets the question appear under the pointer before the second.
      for (const clickCount of [1, 2]) {
        await page.mouse.down({ clickCount });
        await page.mouse.up({ clickCount });
        await answer();
      }
    },
  },
])("$what doesn't send it again, and a press that was too early is told so", async ({ press, told }) => {
  const opened = await repeating();
  await opened.page.evaluate(() => {
    const now = performance.now();
    performance.now = () => now; // Stops the page's clock, so that key presses are quick even on a slow machine.
  });
  await press(opened);
  await opened.answer();
  // Two presses may lead to one request only. The question must then be waiting, and the one email
  // in `went` is the one that `repeating` sent.
  expect(await opened.asked()).toEqual(["sendMessage"]);
  await opened.page.getByRole("button", { name: "Send again" }).waitFor();
  expect(opened.at.went.emails).toHaveLength(1);
  expect(
    await opened.page.getByText("That was too quick to count.").and(opened.page.locator("p:popover-open")).count(),
  ).toBe(told);
});

test("Escape closes the sheet alone, and the focus goes round in it", async () => {
  const { page, answer, asked } = await writing("text");
  const stops = [];
  // The sheet has four stops, so the fifth must be the first again; otherwise the focus has left
  // the sheet.
  for (let stop = 0; stop < 5; stop += 1) {
    stops.push(await focused(page));
    await press(page, "Tab");
  }
  expect(stops).toEqual(["Mobile number", "Message", "Cancel", "Send text", "Mobile number"]);
  // The second Escape comes before any answer. It must neither ask to leave twice nor act on the
  // panel beneath.
  await press(page, "Escape Escape");
  expect(await asked()).toEqual(["leaveMessage"]);
  await answer();
  expect(await page.getByRole("dialog").count()).toBe(0);
});

test("a message that comes back with bad news takes no letter that was meant for something else", async () => {
  const { page, push, intents } = await pages.open("panel", await sentMessages());
  await push(await MESSAGES.refused());
  // The sheet came back without the person's doing, while they may be typing elsewhere. Any intent
  // here would mean that a letter was taken as a command.
  await page.keyboard.type("b30");
  expect(await intents()).toEqual([]);
});

test.each(WINDOWS)("with $what each state of the sheet is whole and accessible", async ({ worn, ...options }) => {
  const first = { ...(await sentMessages()), ...worn };
  const { page, push } = await pages.open("panel", first, { ...options, reducedMotion: "reduce" });
  expect(await spilling(page)).toEqual([]);
  for (const [name, state] of await statesOf(MESSAGES)) {
    // `worn` is spread last so that it wins over the state's own settings, and it is needed again
    // in each push, not just at the opening.
    await push({ ...state, ...worn });
    // Zero means that the sheet has nothing to scroll, so all of it is in sight.
    const overflow = await page.locator(".message-sheet").evaluate(sheet => sheet.scrollHeight - sheet.clientHeight);
    const cut = (await spilling(page)).filter(box => !box.startsWith("<input")); // Input fields scroll their text.
    expect([overflow, cut], name).toEqual([0, []]);
    // Without this, a sheet could pass the checks above by squeezing its message field to almost
    // nothing.
    const body = await page.getByLabel("Message").evaluate(({ clientHeight }) => clientHeight);
    expect(body, name).toBeGreaterThan(50);
    if (worn !== LARGE_TEXT) expect(await barriers(page), name).toEqual([]);
  }
});
