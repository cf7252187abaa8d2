import { deepEqual } from "../values/equal";
import { isObject, type JSONObject } from "../values/json";
import { excerpt, trim } from "../values/text";
import type { MergeInput } from "./typedOver";

/** Names of form fields in messages to the user. Fields of a listed group, such as an address, share the group's name. */
const NAMES = new Map(
  Object.entries({
    applied: "the invoices",
    billing: "the billing address",
    carrier: "the carrier",
    charges: "the charges",
    company: "the company",
    date: "the date",
    description: "the description",
    dueDate: "the date",
    email: "the email address",
    firstName: "the first name",
    lastName: "the last name",
    mobile: "the mobile number",
    mode: "the payment mode",
    name: "the name",
    notes: "the notes",
    number: "the number",
    phone: "the phone number",
    purchaseRate: "the purchase rate",
    rate: "the rate",
    reason: "the reason",
    reference: "the reference",
    salespersonID: "the salesperson",
    shipmentDate: "the shipment date",
    shipmentNotes: "the shipment notes",
    shipping: "the shipping address",
    sku: "the SKU",
    terms: "the terms",
    trackingNumber: "the tracking number",
  }),
);
const LONGEST_QUOTED = 60;
/** Name of the salesperson field. Its value is an ID, which isn't shown in messages. */
const UNQUOTED = NAMES.get("salespersonID");

/** A field that a colleague changed. */
interface News {
  readonly name: string;
  /** New values that the form doesn't show, because the user typed something else there. */
  readonly hidden: readonly string[];
}

/**
 * Lists the fields that colleagues changed while the user was editing, such as "the notes". `seen` is the form on
 * screen.
 */
export function newsOfRecord<Form extends { readonly read: unknown }>(
  forms: MergeInput<Form>,
  seen: Form,
  labelOf: LabelOf = () => null,
): string {
  const [typed, before, now, over] = [forms.typed, forms.before, forms.now, seen].map(({ read: _, ...parts }) => parts);
  const news = newsOf({ typed, before, now }, over, { name: null, labelOf });
  const hidden = (name: string) => news.filter(each => each.name === name).flatMap(each => each.hidden);
  return [...new Set(news.map(({ name }) => name))].map(name => toldOf(name, hidden(name))).join(", ");
}

type LabelOf = (key: string) => string | null;

interface Naming {
  /** Name of the group that contains the field, such as "the billing address". Null if there is none. */
  readonly name: string | null;
  readonly labelOf: LabelOf;
}

function newsOf(
  { typed, before, now }: MergeInput<unknown>,
  seen: unknown,
  { name, labelOf }: Naming,
): readonly News[] {
  const parts = [typed, before, now, seen].map(partsOf);
  const [mine, was, is, over] = parts;
  if (mine && was && is && over) {
    return [...new Set([...Object.keys(was), ...Object.keys(is)])].flatMap(key => {
      const part = { typed: mine[key], before: was[key], now: is[key] };
      const own = labelOf(key) ?? name ?? NAMES.get(key) ?? null;
      return newsOf(part, over[key], { name: own, labelOf });
    });
  }
  const isMine = !deepEqual(now, null) && deepEqual(seen, now) && !deepEqual(typed, before);
  if (!name || deepEqual(before, now) || isMine) return [];
  const isHidden = typeof now === "string" && now !== seen && name !== UNQUOTED;
  return [{ name, hidden: isHidden ? [now] : [] }];
}

function toldOf(name: string, hidden: readonly string[]): string {
  if (hidden.length === 0) return name;
  const text = hidden.filter(each => trim(each) !== "").join(", ");
  return `${name} (now ${text === "" ? "empty" : `“${excerpt(text, LONGEST_QUOTED)}”`})`;
}

function partsOf(value: unknown): JSONObject | null {
  if (value instanceof Map) return Object.fromEntries(value);
  return isObject(value) ? value : null;
}
