/** Matches a link without the punctuation that follows. */
const WEB_ADDRESS = /(https:\/\/[^\s<>"]*[^\s<>".,;:!?)'’”])/;
const ESCAPES: { readonly [sign: string]: string } = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;",
};

/** Converts plain text to HTML for Zoho Books, with clickable links. */
export function emailHTML(text: string): string {
  const pieces = text.split(WEB_ADDRESS).map(escaped);
  const linked = pieces.map((piece, place) => (place % 2 === 1 ? `<a href="${piece}">${piece}</a>` : piece));
  return linked.join("").replace(/\r\n?|\n/g, "<br>");
}

function escaped(text: string): string {
  return text.replace(/[&<>"']/g, sign => ESCAPES[sign] ?? sign);
}
