import { MAKER } from "../maker";
import { prefixFittingUTF16, trim } from "../values/text";

/** Returns a file name for a page of a quote picture. The first page has number 1. */
export function pictureFileName(customer: string, date: string, page: number, count: number): string {
  return `${pictureName(customer, date)}${count > 1 ? ` - ${page} of ${count}` : ""}.png`;
}

export function picturePdfName(customer: string, date: string): string {
  return `${pictureName(customer, date)}.pdf`;
}

/**
 * Adds a number such as " (2)" to all names if any of the files exists. All pages get the same number, so that they
 * stay together.
 */
export function uniqueFileNames(names: readonly string[], exists: (name: string) => boolean): readonly string[] {
  let free = names;
  for (let number = 2; free.some(name => exists(name)); number += 1) {
    free = names.map(name => `${name.replace(/\.png$/i, "")} (${number}).png`);
  }
  return free;
}

function pictureName(customer: string, date: string): string {
  return `${MAKER.company.name} Quote - ${pictureWho(customer)} - ${date}`;
}

/** Customer name for a file name, without special characters. Combining marks stay, because many languages need them. */
function pictureWho(customer: string): string {
  const words = customer.match(/[\p{L}\p{N}._-][\p{L}\p{M}\p{N}._-]*/gu) ?? [];
  return trim(prefixFittingUTF16(words.join(" "), 40)) || "Quote";
}
