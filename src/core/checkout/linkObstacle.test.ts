import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { quoteLinks } from "../paymentLinks/quoteLinks";
import { dec } from "../values/decimal";
import { linkObstacle } from "./linkObstacle";

const QUOTE = { organizationID: "1", estimateID: "501" };
const CLOSED = {
  ...{ id: "link-1", organizationId: "1", estimateId: "501", currency: "USD", retainerId: "901" },
  ...{ amount: 500, collected: 500, state: "cancelled" },
};

test.each([
  {
    what: "that Books doesn't have",
    link: CLOSED,
    says: "has paid $500.00 by payment link, which Checkout would ask for once more",
  },
  { what: "of which Books has a part", link: { ...CLOSED, payments: [{ amount: 200 }] }, says: "has paid $300.00" },
  { what: "that went back", link: { ...CLOSED, refunded: 500 }, says: null },
  { what: "that somebody has recorded by hand", link: CLOSED, deposit: { balance: dec("0") }, says: null },
  {
    what: "that Square has yet to hand over",
    link: { ...CLOSED, state: "paid" },
    says: "Choose Check now on the link",
  },
])("before Checkout the customer is asked by link for the rest of a payment $what", ({ link, deposit, says }) => {
  const links = quoteLinks({ links: [link] }, QUOTE, "https://plandrel.example");
  const deposits = deposit ? [documentOf("retainerInvoices", { id: "901", total: dec("500"), ...deposit })] : [];
  const obstacle = linkObstacle(links, deposits);
  expect(obstacle).toEqual(says && expect.stringContaining(says));
});
