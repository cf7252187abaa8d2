import { emailAddresses } from "../messages/recipients";
import { ADDRESS_KEYS, AddressFields } from "../records/addressFields";
import { isRecordDate } from "../records/recordDate";
import { calendarDate } from "../values/calendarDate";
import { withID } from "../values/lists";
import { trim } from "../values/text";
import { parseNumber } from "../values/typedNumber";
import { chargeOf, FixForm } from "./fixForm";
import { isSubmitted } from "./reviewRules";
import { type CheckedChange, NOTHING } from "./salesOrderChange";
import type { ContactFix, SalesOrderFix } from "./salesOrderCheck";
import type { SalesOrderChoices } from "./salesOrderView";

const LONGEST = { email: 100, phone: 50, addressPart: 200 };

/** Validates a typed correction. Returns the change to send, or the problem to show. */
export function checkedFix(form: FixForm, fix: SalesOrderFix, now: number): CheckedChange {
  const { read, texts } = form;
  if (isSubmitted(read)) return NOTHING;
  switch (fix) {
    case "email":
      return checkedEmail(trim(texts.email));
    case "phone":
      return checkedPhone(trim(texts.phone));
    case "billing":
    case "shipping":
      return checkedAddress(form, fix);
    default:
      return checkedChoice(form, fix, now);
  }
}

function checkedEmail(email: string): CheckedChange {
  if (email.length > LONGEST.email) return problem("Keep the email to 100 characters or fewer.");
  // `emailAddresses` would accept several addresses.
  const isOne = emailAddresses(email)?.[0] === email.toLowerCase();
  return isOne ? contact("email", email) : problem("Enter a valid email address.");
}

function checkedPhone(phone: string): CheckedChange {
  if (phone.length > LONGEST.phone) return problem("Keep the phone number to 50 characters or fewer.");
  return phone === "" ? problem("Enter a phone number.") : contact("phone", phone);
}

/** Validates an address. Lines that are too long are accepted if Books already has them. */
function checkedAddress({ addresses, loaded }: FixForm, fix: "billing" | "shipping"): CheckedChange {
  if (!addresses || !loaded) return NOTHING;
  const [address, before] = [addresses[fix], loaded[fix]].map(AddressFields.trimmed) as [AddressFields, AddressFields];
  const isTooLong = ADDRESS_KEYS.some(key => address[key].length > LONGEST.addressPart && address[key] !== before[key]);
  return isTooLong ? problem("Keep each part of the address to 200 characters or fewer.") : contact(fix, address);
}

function checkedChoice(form: FixForm, fix: Exclude<SalesOrderFix, ContactFix>, now: number): CheckedChange {
  const { read, texts } = form;
  const text = trim(texts[fix]);
  const choose = (choice: Partial<SalesOrderChoices>): CheckedChange => ({
    change: { kind: "choices", choices: { ...read.choices, ...choice } },
    problem: null,
  });
  switch (fix) {
    case "deliveryMethod": {
      if (!read.deliveryMethods.includes(text)) return problem("Choose a delivery method.");
      const shippingCharge = FixForm.hasDefaultCharge(form) ? chargeOf(read, text) : read.choices.shippingCharge;
      return choose({ deliveryMethod: text, shippingCharge });
    }
    case "shipmentDate": {
      const isAhead = isRecordDate(text) && text >= calendarDate(now);
      return isAhead ? choose({ shipmentDate: text }) : problem("Choose an expected shipment date from today on.");
    }
    case "shippingCharge": {
      const charge = parseNumber(text);
      if (text === "") return choose({ shippingCharge: null });
      if (!charge || charge.isNegative()) return problem("Enter the shipping charge as an amount, such as 125.00.");
      return choose({ shippingCharge: charge });
    }
    case "tax":
      if (text === "") return choose({ taxID: null });
      return withID(read.taxes, text) ? choose({ taxID: text }) : problem("Choose a sales tax from the list.");
  }
}

function contact(field: ContactFix, value: string | AddressFields): CheckedChange {
  return { change: { kind: "contact", field, value }, problem: null };
}

function problem(text: string): CheckedChange {
  return { change: null, problem: text };
}
