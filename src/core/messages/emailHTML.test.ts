/*
 * Checks that plain text becomes HTML with its signs escaped, its line breaks kept and its https
 * addresses made into links, without the punctuation around them.
 */
import { expect, test } from "vitest";
import { emailHTML } from "./emailHTML";

const link = (address: string) => `<a href="${address}">${address}</a>`;
/**
 * The & is escaped in both the href and the visible text.
 */
const PAGE = link("https://a.example/x?y=1&amp;z=2");

test.each([
  ["A & B <b> \"c\" 'd'", "A &amp; B &lt;b&gt; &quot;c&quot; &#39;d&#39;"],
  ["one\ntwo\r\nthree\rfour", "one<br>two<br>three<br>four"],
  ["Pay at https://a.example/x?y=1&z=2.", `Pay at ${PAGE}.`],
  ["(see https://a.example/x?y=1&z=2)\nThanks", `(see ${PAGE})<br>Thanks`],
  ["<https://a.example/x?y=1&z=2>", `&lt;${PAGE}&gt;`],
  [`"https://a.example/x?y=1&z=2"`, `&quot;${PAGE}&quot;`],
  ["'https://a.example/x?y=1&z=2', “https://a.example/x?y=1&z=2”", `&#39;${PAGE}&#39;, “${PAGE}”`],
  ["https://a.example/o'neil", link("https://a.example/o&#39;neil")],
  ["http://a.example https://...", "http://a.example https://..."],
])("%s is mailed as %s", (text, html) => expect(emailHTML(text)).toBe(html));
