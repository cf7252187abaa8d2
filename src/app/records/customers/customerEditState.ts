/*
 * Turns the customer editor's state into the plain data that its sheet shows, or null if no
 * customer is being edited. The shared frame comes from `editorFrame`; the texts here depend on
 * whether a save also reaches the CRM.
 */
import type { CustomerEditState } from "../../../core/records/customers/customerEditView";
import type { CustomerView } from "../../../core/records/customers/customerForm";
import { joinPresent } from "../../../core/values/text";
import type { AppModel } from "../../appModel";
import { editorFrame } from "../editorState";
import type { CustomerEditModel } from "./customerEditModel";

const SAVED = "Saved in Zoho Books for your Books organization.";
const SAVED_IN_CRM =
  "The Plandrel updates the linked Zoho CRM account, primary contact, and deals named after the customer.";

export function customerEditState({ connection }: AppModel, editor: CustomerEditModel): CustomerEditState | null {
  const { target, form, isDemo } = editor;
  if (!target) return null;
  // Until the customer is read there is no form, so the title takes the name from `target` and
  // leaves out the currency.
  const { fields = target, currency = "" } = form?.read.customer ?? {};
  // False before the form is read, so the CRM is mentioned until it is known to be unaffected.
  const isInBooksOnly = form?.read.crmLinked === false && form.read.crmMessage === "";
  const frame = editorFrame(editor, {
    heading: "Edit customer",
    title: joinPresent([fields.name, currency === connection.currency ? "" : currency], " · "),
    caption: "Fictional demo customer. Changes stay in Tessan on this device; nothing is sent to Zoho Books.",
    note: isInBooksOnly ? SAVED : `${SAVED} ${SAVED_IN_CRM}`,
    saveTitle: `Save in Zoho Books${isInBooksOnly ? "" : " and the linked Zoho CRM records"} · Ctrl+Enter`,
    confirmation: null,
  });
  const customer = form && {
    fields: form.fields,
    shippingSameAsBilling: form.shippingSameAsBilling,
    crmCaption: isDemo ? null : crmCaption(form.read),
  };
  return { editor: "customer", ...frame, customer };
}

/**
 * A message from the service goes before the general sentence.
 */
function crmCaption({ crmLinked, crmMessage }: CustomerView): string | null {
  if (crmMessage !== "") return crmMessage;
  return crmLinked ? null : "No Zoho CRM account is linked to this customer, so only Zoho Books changes.";
}
