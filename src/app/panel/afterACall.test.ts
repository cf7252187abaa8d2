/*
 * Checks unfinished work that is picked up again after something has changed or failed in between:
 * a text message, a payment, and the reasons for a hold and an override. The helpers act as the
 * user through `send`, and change records in the service without telling the panel. The tests then
 * look at what was sent, what the form still holds, or what `heldWork` names. Requests run in the
 * background, so a result is read only after a wait such as `settled` or `atRest`.
 */
import { afterEach, expect, test, vi } from "vitest";
import { holdReasonPlace } from "../../core/pickups/holdReason";
import { overridePlace } from "../../core/salesOrders/overrideReason";
import { Messaging } from "../../testing/people/messaging";
import { PaymentEditing } from "../../testing/people/paymentEditing";
import { pickupCounter } from "../../testing/people/pickupCounter";
import { salesOrderDesk } from "../../testing/people/salesOrderDesk";
import { pickupAnswer } from "../../testing/records/pickups";
import { SAVE_PAYMENT } from "../../testing/service/records/payments";
import { Contacts } from "../../testing/service/zoho/zohoCustomers";
import { Documents } from "../../testing/service/zoho/zohoDocuments";
import { heldWork } from "../shell/heldWork";
import { leftWork } from "./leftWork";

// Runs after a failed test too, so fake timers can't leak into the next one.
afterEach(() => void vi.useRealTimers());

test("a text that has waited goes to the number that the customer has by now, or asks first", async () => {
  const at = await Messaging.at("quotes");
  await at.open("text");
  at.send.updateMessage("body", `${at.sheet?.body} See you Friday.`);
  at.send.leaveMessage();
  at.service.zoho.of(Contacts).change("201", { mobile: "614.555.0999" }); // Corrects a wrong number.
  // `leftWork` lists what the user has left. The message is the first entry, and its key reopens
  // it.
  at.send.openLeft(leftWork(at.app)[0]?.key);
  await at.press();
  // Both outcomes in the title pass: a text to the new number, or none yet because the user is
  // asked first. Only a text to the number from before the correction fails.
  expect(at.went.texts.filter(({ to }) => to === "+16145550101")).toEqual([]);
});

test.each([
  { what: "a colleague has changed it", isConflict: true },
  { what: "the save had no answer", isConflict: false },
])(
  "an invoice that is picked for a payment stays picked when its editor was left after $what",
  async ({ isConflict }) => {
    const at = await PaymentEditing.at();
    at.send.updatePaymentEdit("notes", "Oak");
    // In the first case the payment changes in the service while its editor is open. In the second
    // the answer to the save is lost, so the app can't tell whether it was saved.
    if (isConflict) at.inZoho.change("paymentsReceived", "901", { reference_number: "9" });
    else at.service.next(SAVE_PAYMENT, { answer: "dropped" });
    at.send.saveEdit();
    // The save must have failed before the editor is left, or the test would leave an editor that
    // is still saving.
    await at.settled();
    at.send.leaveEdit();
    at.app.editors.current.payment.openFor("901", "502"); // Happens when the user presses "Apply" at the invoice.
    const { payment } = at.app.editors.current;
    await expect.poll(() => payment.isLoading).toBe(false);
    // The reopened form must hold both the note typed before the failure and the invoice picked
    // just now. Losing either one fails.
    expect([payment.form?.notes, payment.form?.applied.has("502")]).toEqual(["Oak", true]);
  },
);

test("a reason to hold a pickup that is gone isn't named at every Quit", async () => {
  const at = await pickupCounter([pickupAnswer({ salesorderId: "501" }), pickupAnswer({ salesorderId: "502" })]);
  // Read while the row is still there. After the refresh there is no row to take a revision from.
  const revision = at.row("501")?.revision;
  at.send.keepUnsent(holdReasonPlace("501"), JSON.stringify("Balance due"));
  at.pickups.all = at.pickups.all.filter(({ salesorderId }) => salesorderId !== "501"); // A colleague has handed the order over.
  at.send.refreshPickups();
  await at.atRest();
  // Sends the hold for the order that is gone, with the revision the user saw.
  at.send.pickupAction("501", "hold", "Balance due", revision);
  await at.atRest();
  expect(at.row("501")).toBeUndefined(); // Without the row, the user can't read or delete the reason.
  expect(heldWork(at.app)).not.toContain("the reason to hold a pickup");
});

test("a reason to override a check that has passed meanwhile isn't named at every Quit", async () => {
  vi.useFakeTimers();
  const desk = await salesOrderDesk();
  const documents = desk.service.zoho.of(Documents);
  // The retainer isn't paid at the first check, which gives the user something to override. Its
  // payment further down settles the issue without the override.
  documents.change("retainerInvoices", "601", { status: "sent" });
  await desk.send("checkSalesOrder");
  await desk.send("keepUnsent", overridePlace("501", "retainer"), JSON.stringify("She pays in cash on Monday"));
  documents.change("retainerInvoices", "601", { status: "paid" });
  await desk.send("recheckSalesOrder", "501");
  expect(desk.review.issues.map(({ id }) => id)).not.toContain("retainer"); // The field for the reason is hidden now.
  // An empty list is stricter than the test above: no work of any kind may be named.
  expect(heldWork(desk.app)).toEqual([]);
});
