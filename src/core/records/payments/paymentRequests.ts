/*
 * Loads a payment for editing and saves it through the same route. Both functions check the IDs
 * before sending and accept an answer only if it can be read and has the requested ID. The view
 * from loading is needed again for saving, because it supplies the ID, the version and the values
 * that the input is validated against.
 */
import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { TessanError } from "../../values/errors";
import { RecordKind } from "../recordKind";
import { checkRecordIDs, errorAbout, saveInDoubt } from "../recordRefusals";
import { RecordEditError, writeOnce } from "../recordWrite";
import { withSent } from "../unread";
import { type PaymentInput, paymentInputJSON, paymentInputProblems } from "./paymentInput";
import { type PaymentEditView, paymentEditView } from "./paymentView";

const ROUTE = { path: RecordKind.path("payment"), scope: "records" } as const;
const READ_TIMEOUT = 30_000;
const SAVE_TIMEOUT = 60_000;

/** Loads a payment for editing. If this fails, throws an error with a message for the user. */
export async function paymentForEditing(
  client: PlandrelClient,
  organizationID: string,
  id: string,
  signal?: AbortSignal,
): Promise<PaymentEditView> {
  checkRecordIDs("payment", organizationID, id);
  const query = [
    ["organizationId", organizationID],
    ["id", id],
  ] as const;
  const request = { ...ROUTE, method: "GET", query, timeout: READ_TIMEOUT } as const;
  const answer = await client.send(request, signal).catch(error => {
    throw errorAbout("payment", error);
  });
  const payment = paymentEditView(answer.record);
  // Covers both an unreadable record, where `payment` is null, and a record of another payment.
  if (payment?.id === id) return payment;
  throw new PlandrelError("unavailable", "The Plandrel returned a payment Tessan could not read. Try again.");
}

/**
 * Saves changes without retrying, and returns the saved payment. Throws a `RecordEditError` if it has to be loaded
 * again.
 */
export async function savePayment(
  client: PlandrelClient,
  organizationID: string,
  read: PaymentEditView,
  input: PaymentInput,
): Promise<PaymentEditView> {
  const { id, version } = read;
  checkRecordIDs("payment", organizationID, id);
  // Validates again before anything is sent, and reports just the first problem.
  const [problem] = paymentInputProblems(input, read);
  if (problem) throw TessanError.message(problem);
  // `confirmedApplied` is null in input from `checkedPayment`, so the caller has to set it for
  // `amounts` to be sent.
  const record = paymentInputJSON(input, read);
  const body = { organizationId: organizationID, id, version, record };
  const request = { ...ROUTE, method: "PUT", body, timeout: SAVE_TIMEOUT } as const;
  const doubt = saveInDoubt("payment");
  const answer = await writeOnce(client, request, doubt).catch(error => {
    throw errorAbout("payment", error);
  });
  const saved = paymentEditView(withSent(answer.record, record));
  if (saved?.id === id) return saved;
  // The request was already answered here, so the save may have taken effect. Hence "uncertain"
  // instead of the "unavailable" used for loading.
  throw new RecordEditError("uncertain", `The Plandrel's answer couldn't be read. ${doubt}`);
}
