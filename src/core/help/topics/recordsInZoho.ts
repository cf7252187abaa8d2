/*
 * Holds the help topics on sending a document to a customer and on viewing or printing its PDF,
 * together with the shortcut rows for the PDF. Those rows are exported on their own, so that other
 * modules can list the same entries instead of retyping them. The PDF topic joins them into its
 * own list when the module loads, which is why both constants have to stand above the topics: a
 * const read before its declaration has run throws a ReferenceError.
 */
import { shortcut } from "../../controls/shortcut";
import type { HelpTopic } from "../helpTopic";

/**
 * Kept apart from PDF_SHORTCUTS because it opens the PDF, while those act on one that is already
 * open. The PDF topic's second step repeats the keys as text, so change both together.
 */
export const SHOW_PDF = shortcut("Ctrl+Shift+P", "Show the document's PDF");

/**
 * The labels say “it” for the PDF, so they read properly only where the PDF has been named first,
 * as SHOW_PDF does in the topic below. The order here is the order in which the rows are spread
 * into that topic.
 */
export const PDF_SHORTCUTS = [
  shortcut("Ctrl+P", "Print it"),
  shortcut("Ctrl+plus Ctrl+minus", "Zoom in or out"),
  shortcut("Ctrl+0", "Actual size"),
  shortcut("Ctrl+9", "Fit to width"),
  shortcut("Esc", "Close it"),
];

/**
 * Limits in the prose, such as 30 days, 1,000 characters and 10 minutes, are literal text and
 * don't follow the code that applies them. The PDF topic's shortcuts come to six rows, SHOW_PDF
 * and then the five of PDF_SHORTCUTS; the spread copies them at load, so a row pushed onto that
 * array later would not appear here.
 */
export const RECORDS_IN_ZOHO: readonly HelpTopic[] = [
  {
    id: "send-to-customers",
    title: "Email or text a document or payment link",
    symbol: "envelope",
    summary: "Send a quote, an invoice or a payment link without opening Zoho.",
    paragraphs: [
      "1. Select a quote, a retainer invoice, a sales order, an invoice or a credit note.",
      "2. Click Email… or Text… below its details. Tessan fills in the customer's address or number, and a message.",
      "3. Read it and change what you like.",
      "4. Press Ctrl+Enter, or click Send email or Send text.",
      "To send a quote's payment link, click Email… or Text… beside the link, under Square payment.",
      "## Email",
      "- Zoho Books sends it with the PDF attached, and marks a quote, a sales order or an invoice as sent. With a payment link goes its retainer invoice.",
      "- For several people, separate their addresses with commas.",
      "## Text",
      "- It comes from the company's Zoho Voice number, and the customer's reply arrives in Zoho Voice.",
      "- Its link opens the PDF as it was when you sent it, for 30 days. Leave the link in the message.",
      "- A text holds up to 1,000 characters, which are counted as you type.",
      "## What went out",
      "Lines below the buttons say to whom you sent the last messages, and when. They know only of those sent from this PC.",
      "- Tessan asks first when you are about to send somebody the same again within 10 minutes.",
      "- “Not confirmed” means that the message may have gone out. Look in the document's history in Zoho Books, or in the SMS log in Zoho Voice, before you send it again.",
      "- If the document changes in Zoho while you write, nothing is sent until you have checked the message.",
      "Tip: The signature has your name, phone and email from your Quorvel account.",
    ],
    shortcuts: [],
    keywords: [
      "send",
      "mail",
      "sms",
      "message",
      "text message",
      "attachment",
      "attach",
      "phone number",
      "reply",
      "sent",
      "history",
      "not confirmed",
    ],
  },
  {
    id: "pdf",
    title: "View, print and send a document's PDF",
    symbol: "printer",
    summary: "See the page that the customer gets, and print it.",
    paragraphs: [
      "1. Select a quote, a retainer invoice, a sales order, an invoice or a credit note.",
      "2. Press Ctrl+Shift+P, or click PDF below its details.",
      "3. Click Print…, or press Ctrl+P, and pick the printer.",
      "It is the PDF that Zoho makes of the document as it is saved there. Packages, payments received and sales returns have no PDF button.",
      "## Read the small print",
      "- The plus and minus buttons zoom, and so do a pinch and Ctrl with the mouse wheel.",
      "- A click on the percentage shows the page in its actual size. The button with the two arrows fits it to the window again.",
      "## Send it",
      "Email… and Text… close the PDF and open a message to the customer with it.",
      "Tip: A quote that isn't in Zoho Books yet has no PDF there. Press Ctrl+Alt+P in the quote and click Save PDF… there.",
    ],
    shortcuts: [SHOW_PDF, ...PDF_SHORTCUTS],
    keywords: ["paper", "printer", "print out", "hard copy", "preview", "zoom", "magnify", "view invoice", "document"],
  },
];
