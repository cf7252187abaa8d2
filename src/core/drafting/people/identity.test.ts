import { expect, test } from "vitest";
import { type IdentityKind, namedAnother, namedAnotherZoho, saidIdentity } from "./identity";

test.each<[reading: string, kind: IdentityKind, ...values: string[]]>([
  ["customer is pat lee", "name", "Pat Lee"],
  ["Pat Lee wants a kitchen", "name", "Pat Lee"],
  ["add pat lee as the customer", "name", "Pat Lee"],
  ["customer pat lee phone number is 617 555 0134", "name", "Pat Lee"],
  ["quote for pat lee two bases", "name", "Pat Lee"],
  ["job for pat lee", "name", "Pat Lee"],
  ["the customer is mr. lee, of Lee and Sons, LLC", "name", "Mr. Lee", "Lee & Sons, LLC"],
  ["customer is jose garcia", "name", "José García"],
  ["they call it Pine Cottage, so make that the project", "project", "Pine Cottage"],
  ["pull in Pat Lee from Zoho as the customer", "name", "Pat Lee"],
  ["for lees kitchen", "name", "Lee"],
  ["quote for pat lee kitchen remodel", "name", "Pat Lee"],
  ["quote for pat lee kitchen remodel", "project", "Kitchen remodel", "Pat Lee kitchen remodel"],
  ["for the lee project", "project", "Lee"],
  ["quote for kitchen and bath", "project", "Kitchen & bath"],
  ["Customer: Pat Lee\nProject: Kitchen\n3 B30", "project", "Kitchen"],
  ["anyway the project name is Lake House now", "project", "Lake House"],
  ["Name: Grace Chapel", "name", "Grace Chapel"],
  ["project name, let's call it Lake House", "project", "Lake House"],
  ["change the name on the quote to pat lee", "name", "Pat Lee"],
  ["the customer is um pat lee", "name", "Pat Lee"],
  ["not for the Smiths, for the Lees", "name", "Lee"],
  ["new customer Pat Lee referred by Sam Reed", "name", "Pat Lee"],
  ["it's for my sister Pat Lee", "name", "Pat Lee"],
  ["six one seven five five five oh one three four", "phone", "(617) 555-0134", "six one seven 555 0134"],
  ["pat lee, 1 617 555 0134, 3 bases", "phone", "(617) 555-0134", "+1 617 555 0134"],
  ["it's 617.555.0134 two bases", "phone", "(617) 555-0134"],
  ["six one seven triple five oh one double three", "phone", "(617) 555-0133"],
])("'%s' says the %s %s", (reading, kind, ...values) => {
  for (const value of values) expect(saidIdentity(["something else", reading], value, kind)).toBe(true);
});

test.each<[reading: string, kind: IdentityKind, value: string]>([
  ["customer is pat lee", "name", "Pat"],
  ["customer pat and sam lee", "name", "Pat"],
  ["for the lee project", "name", "Lee"],
  ["customer is pat lee", "project", "Pat Lee"],
  ["quote for kitchen and bath", "project", "Kitchen"],
  ["bases for pat, lee wants uppers", "name", "Pat Lee"],
  ["customer is pat lee", "name", "?!"],
  ["two more for the customer", "name", "The customer"],
  ["two bases for the kitchen", "name", "Kitchen"],
  ["two bases for the cabin", "name", "Cabin"],
  ["the project name is Lake House", "name", "Lake House"],
  ["her architect, Mr. Reed, will call. Reed has the drawings", "name", "Reed"],
  ["deliver to Quincy, they live in Avon", "name", "Quincy"],
  ["not for the Smiths, for the Lees", "name", "Smith"],
  ["put it under Pat instead of Sam", "name", "Sam"],
  ["two bases for Pat Lee", "project", "Pat Lee"],
  ["Customer: Pat Lee. Installer: Sam Reed", "name", "Sam Reed"],
  ["the plumber, Sam Reed, says 36. For Pat Lee", "name", "Sam Reed"],
  ["quote for Pat Lee. Sam at the desk knows", "name", "Sam"],
  ["Pat Lee is on file", "name", "Pat"],
  ["Sam from the tile shop says hi. It's for Pat Lee", "name", "Sam"],
  ["customer Pat Lee, the designer is Sam Reed", "name", "Sam Reed"],
  ["they're a church", "name", "Church"],
  ["Where to? Natick, that's close", "name", "Natick"],
  ["and the landlord, Mr. Gray, is here", "name", "Mr. Gray"],
  ["that was Sam Reed from the warehouse", "name", "Sam Reed"],
  ["I'm Sam, I'm ordering for Pat Lee", "name", "Sam"],
  ["for Pat Lee, ask for Sam", "name", "Sam"],
  ["the installer's name is Sam", "name", "Sam"],
  ["deliver to 12 Maple Street", "name", "Maple Street"],
  ["the job's in Rhode Island", "project", "Rhode Island"],
  ["hers is 617 555 0177, the shop's line is 617 555 0134", "phone", "617 555 0134"],
  ["my number is 617 555 0134 but put hers on it, 617 555 0177", "phone", "617 555 0134"],
  ["617 555 0134", "phone", "555-0134"],
  ["three bases", "phone", "3"],
])("'%s' doesn't say the %s %s", (reading, kind, value) => expect(saidIdentity([reading], value, kind)).toBe(false));

test.each<[reading: string, kind: IdentityKind, isAnother: boolean]>([
  ["the customer is sam", "name", true],
  ["the customer is pat lee", "name", false],
  ["the customer is not sam", "name", false],
  ["use the zoho customer sam lee", "name", false],
  ["the customer wants three more bases", "name", false],
  ["change the customer's discount to 10 percent", "name", false],
  ["for the smith project", "project", true],
  ["for the smith project", "name", false],
  ["call 555 0199 123", "phone", true],
  ["bases of 12, 15, 18 and 21", "phone", false],
])("with '%s' another %s was said: %s", (reading, kind, isAnother) => {
  const value = kind === "phone" ? "(617) 555-0134" : "Pat Lee";
  expect(namedAnother([reading], value, kind)).toBe(isAnother);
});

test.each([
  ["use the zoho customer sam lee", true],
  ["use the zoho customer pat lee", false],
  ["don't use the zoho customer sam lee", false],
  ["link the existing customer record", false],
  ["the project is smith", false],
])("with '%s' another Zoho customer was named: %s", (reading, isAnother) =>
  expect(namedAnotherZoho([reading], "Pat Lee")).toBe(isAnother),
);

test.each([
  ["put it under Pat Lee", true],
  ["make it out to Pat Lee", true],
  ["sorry, Pat Lee, two bases", true],
  ["its not pat leigh its pat lee", true],
  ["it's for his sister Pat Lee", true],
  ["I talked to Pat Lee about it", false],
  ["I spoke with Pat Lee", false],
])("'%s' gives a quote that has a customer another one: %s", (reading, isGiven) => {
  expect(saidIdentity([reading], "Pat Lee", "name", true)).toBe(isGiven);
});

test.each([
  ["he has a new number, 617 555 0134", true],
  ["his wife's is 617 555 0134, but leave his on there", false],
  ["a second number, 617 555 0134, keep the old one", false],
  ["call the plumber, 617 555 0134, he knows", false],
])("'%s' gives a quote that has a phone number another one: %s", (reading, isGiven) => {
  expect(saidIdentity([reading], "617 555 0134", "phone", true)).toBe(isGiven);
});
