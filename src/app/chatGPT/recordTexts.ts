import { trim } from "../../core/values/text";

/** Describes records of one kind, such as customers, in texts for ChatGPT. */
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

/** "Email: ann@example.com". An empty list if there is no value. */
export function labelled(label: string, value: string | null): readonly string[] {
  return value ? [`${label}: ${value}`] : [];
}

/** Splits text into trimmed lines, without blank ones. */
export function textLines(text: string): readonly string[] {
  return text
    .split(/[\r\n]+/)
    .map(trim)
    .filter(line => line !== "");
}
