/*
 * Checks which company lines and fact rows the first page's header shows, together with the height
 * that follows from them.
 */
import { expect, test } from "vitest";
import { quotePicture, REP } from "../../testing/records/quotePictures";
import { companyLines, headerHeight, pictureFacts } from "./headerLayout";
import { defaultCompany } from "./picture";

// Five company lines fit. A sixth adds one small line of 26 pixels, so 460 becomes 486. Each
// missing contact line leaves its place to one more address line.
test.each([
  [{ phone: " P ", email: "E", website: "W" }, "1|2|3|4|P · E|W", 486],
  [{ phone: "P", email: " ", website: "" }, "1|2|3|4|5|P", 486],
  [{ phone: "", email: "", website: " " }, "1|2|3|4|5|6", 486],
  [{ address: "1\n2\n3", phone: "", email: "E", website: "W" }, "1|2|3|E|W", 460],
])("the company %j has the lines %s", (changes, lines, height) => {
  const company = { ...defaultCompany, address: " 1\r\n\n2\n3\n4\n5\n6\n7", ...changes };
  expect(companyLines(company).join("|")).toBe(lines);
  expect(headerHeight(quotePicture({ company }))).toBe(height);
});

// Two facts fit. Five are three too many, which gives 460 + 3 × 32 = 556.
test.each([
  ["", null, ["Quote Date :"], 460],
  ["", { ...REP, name: "" }, ["Quote Date :", "Sales Rep :", ""], 492],
  ["Kitchen", REP, ["Quote Date :", "Project :", "Sales Rep :", "", ""], 556],
])("the facts, case %#", (project, rep, labels, height) => {
  const data = quotePicture({ sheet: { project }, rep });
  expect(pictureFacts(data).map(({ label }) => label)).toEqual(labels);
  expect(headerHeight(data)).toBe(height);
});
