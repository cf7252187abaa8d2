import { expect, test } from "vitest";
import { fieldsOf } from "./identityFields";
import { type Field, identityWords } from "./identityWords";

test.each<[reading: string, field: Field, words: string]>([
  ["Customer is Pat Lee", "name", "is pat lee"],
  ["for the lee project", "project", "the lee"],
  ["quote for smith's kitchen", "either", "smith"],
  ["estimate for James’ kitchen", "either", "james"],
  ["customer pat and sam lee", "name", "pat and sam lee"],
  ["customer pat and two bases", "name", "pat"],
  ["customer pat and the phone number", "name", "pat"],
  ["the project is kitchen and wet bar for pat", "project", "is kitchen and wet bar"],
  ["project kitchen, bath and bar", "project", "kitchen"],
  ["name pat lee project attic", "name", "pat lee"],
  ["1.5 inch filler for pat", "either", ""],
])("in '%s' the %s is '%s'", (reading, field, said) => {
  const { words, owners } = identityWords(reading);
  const fields = fieldsOf(words, owners);
  expect(words.filter((_, place) => fields[place] === field).join(" ")).toBe(said);
});
