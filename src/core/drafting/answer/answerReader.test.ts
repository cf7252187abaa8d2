import { expect, test } from "vitest";
import { parseAnswer } from "./answerReader";

test("a model that doesn't stop writing can't push the draft out of sight", () => {
  const long = "and so on ".repeat(500);
  const answer = parseAnswer(
    JSON.stringify({
      lines: [{ action: "add", sku: "B".repeat(5000), quantity: 1, reason: long, area: long }],
      customer: { name: long, project: long, zohoCustomer: long, phone: long },
      ...{ message: long, assumptions: Array(50).fill(long), commands: [long] },
      questions: Array(50).fill({ question: long, options: [long] }),
      suggestions: [{ sku: long, quantity: 1, reason: long }],
    }),
  );
  expect(answer.message).toMatch(/^and so on .* (and|so|on)…$/);
  expect([answer.questions.length, answer.assumptions.length]).toEqual([5, 20]);
  const longest = Math.max(...(JSON.stringify(answer).match(/"[^"]*"/g) ?? []).map(text => text.length));
  expect(longest).toBeLessThan(330);
});
