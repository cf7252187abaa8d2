import { trim } from "../../core/values/text";

/** How ChatGPT reads the records of a search mode. */
export interface RecordTexts<Row> {
  row(record: Row): RowTexts;
  detailTitle(record: Row): string;
  detail(record: Row): readonly string[];
}

export interface RowTexts {
  readonly title: string;
  readonly subtitle: string;
  readonly info: string;
}

/** "Email: ann@example.com", or nothing. */
export function labelled(label: string, value: string | null): readonly string[] {
  return value ? [`${label}: ${value}`] : [];
}

/** Those with something on them. */
export function textLines(text: string): readonly string[] {
  return text
    .split(/[\r\n]+/)
    .map(trim)
    .filter(line => line !== "");
}
