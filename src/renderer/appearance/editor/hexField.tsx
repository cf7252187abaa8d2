import { CommitField } from "../../controls/fields";

const WHOLE = /^#(?:[\da-f]{6}|[\da-f]{8})$/i;

interface HexFieldProps {
  /** Of the colour. */
  readonly label: string;
  readonly value: string;
  readonly onPick: (color: string) => void;
}

/** Gives a colour as soon as it is whole: the window may be closed while the field has the keyboard. */
export function HexField({ label, value, onPick }: HexFieldProps) {
  const pickWhole = (text: string) => {
    if (WHOLE.test(text)) onPick(text);
  };
  return <CommitField label={`${label} hex value`} value={value} onText={pickWhole} onCommit={onPick} />;
}
