import { QuoteAssemblyMode } from "../../quote/assemblyMode";
import type { Decimal } from "../../values/decimal";
import { isOneOf } from "../../values/equal";
import { TessanError } from "../../values/errors";
import { JSONNumber, type JSONObject, JSONValue, objectValue, parseJSONObject } from "../../values/json";
import { prefixFittingUTF16, splitWhitespace } from "../../values/text";
import type { ChargeName } from "../charges/charges";
import { DRAFT_TAXES, type DraftQuestion } from "../draft";
import type { AnswerCustomer, AnswerLine, AnswerPricing, AnswerSuggestion, DraftAnswer } from "./draftAnswer";

const CHARGE_NAMES: readonly ChargeName[] = ["discount", "tax", "delivery", "assemblyFee"];

/** Maximum entries of the lists in an AI answer, except `lines`. An AI may repeat itself endlessly. */
const MOST = { texts: 20, options: 8, suggestions: 20, questions: 5 };
/** Maximum characters of each text. Longer texts would push the draft off the screen. */
const LONGEST = { name: 100, note: 160, sentence: 320 };

/** Reads the AI's answer. Throws if it has no list of `lines`. Other missing or malformed fields count as empty. */
export function parseAnswer(text: string): DraftAnswer {
  const answer = parseJSONObject(text);
  if (!Array.isArray(answer.lines)) throw TessanError.message("The drafted answer wasn't readable. Try again.");
  return {
    lines: objects(answer.lines)
      .map(answerLine)
      .filter(({ sku }) => sku !== ""),
    startOver: answer.startOver === true,
    keepQuote: answer.keepQuote === true,
    customer: customerOf(objectValue(answer.customer) ?? {}),
    assembly: oneOf(QuoteAssemblyMode.allCases, answer.assembly),
    pricing: pricingOf(objectValue(answer.pricing) ?? {}),
    suggestions: objects(answer.suggestions).slice(0, MOST.suggestions).map(suggestionOf),
    assumptions: texts(answer.assumptions, LONGEST.sentence),
    questions: objects(answer.questions)
      .map(questionOf)
      .filter(({ question }) => question !== "")
      .slice(0, MOST.questions),
    followUps: texts(answer.then),
    droppedFollowUps: texts(answer.dropThen),
    dropPricing: texts(answer.dropPricing).filter(name => isOneOf(CHARGE_NAMES, name)),
    dropAssembly: answer.dropAssembly === true,
    commands: texts(answer.commands),
    message: written(answer.message, LONGEST.sentence) || null,
  };
}

export function answerLine({ action, sku, quantity, price, usualPrice, reason, source, area }: JSONObject): AnswerLine {
  return {
    action: action === "set" ? "set" : "add",
    sku: written(sku),
    quantity: action === "set" || action === "add" ? wholeNumber(quantity) : null,
    price: amount(price),
    usualPrice: usualPrice === true,
    reason: written(reason, LONGEST.note),
    source: source === "assumed" ? "assumed" : "said",
    area: written(area),
  };
}

function customerOf(customer: JSONObject): AnswerCustomer {
  return {
    name: written(customer.name) || null,
    phone: written(customer.phone) || null,
    project: written(customer.project) || null,
    zohoCustomer: written(customer.zohoCustomer) || null,
    dropZohoCustomer: customer.dropZohoCustomer === true,
    clearDetails: texts(customer.clearDetails).slice(0, 3),
  };
}

function pricingOf(pricing: JSONObject): AnswerPricing {
  return {
    discountPercent: amount(pricing.discountPercent),
    discountAmount: amount(pricing.discountAmount),
    removeDiscount: pricing.removeDiscount === true,
    tax: oneOf(DRAFT_TAXES, pricing.tax),
    taxPercent: amount(pricing.taxPercent),
    delivery: amount(pricing.delivery),
    assembly: amount(pricing.assembly),
  };
}

function suggestionOf({ sku, quantity, reason }: JSONObject): AnswerSuggestion {
  return { sku: written(sku), quantity: wholeNumber(quantity), reason: written(reason, LONGEST.note) };
}

function questionOf({ question, options }: JSONObject): DraftQuestion {
  return { question: written(question, LONGEST.sentence), options: texts(options).slice(0, MOST.options) };
}

function objects(value: unknown): readonly JSONObject[] {
  return Array.isArray(value) ? value.map(objectValue).filter(each => each !== null) : [];
}

/** Puts a text on one line, and shortens it with "…" if it is too long. Empty if the value isn't a text. */
export function written(value: unknown, longest = LONGEST.name): string {
  const text = typeof value === "string" ? splitWhitespace(value).join(" ") : "";
  if (text.length <= longest) return text;
  const start = prefixFittingUTF16(text, longest);
  return `${start.slice(0, start.lastIndexOf(" ") + 1).trim() || start}…`;
}

function texts(value: unknown, longest?: number): readonly string[] {
  const all = Array.isArray(value) ? value.map(text => written(text, longest)) : [];
  return all.filter(text => text !== "").slice(0, MOST.texts);
}

/** Reads a number from the AI's answer. Null for anything else, even for "12" in quotation marks. */
function amount(value: unknown): Decimal | null {
  return value instanceof JSONNumber ? JSONValue.number(value) : null;
}

function wholeNumber(value: unknown): number | null {
  const count = amount(value)?.doubleValue() ?? -1;
  return Number.isSafeInteger(count) && count >= 0 ? count : null;
}

function oneOf<Value>(values: readonly Value[], value: unknown): Value | null {
  return isOneOf(values, value) ? value : null;
}
