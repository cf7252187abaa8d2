import type { ReactNode } from "react";
import { classes } from "../controls/controls";
import { TextArea, TextField } from "../controls/fields";

interface FieldProps {
  /** Stands above it, and is its name. */
  readonly label: string;
  readonly value: string;
  readonly placeholder?: string;
  /** An amount or a quantity. */
  readonly isFigure?: boolean;
  readonly onChange: (text: string) => void;
}

/** It is sent letter by letter, so that a save finds the whole text. */
export function EditorField({ label, isFigure, ...field }: FieldProps) {
  return (
    <Labelled label={label}>
      <TextField {...field} label={label} class={classes("field", isFigure && "figure")} />
    </Labelled>
  );
}

/** For a text that may have line breaks. */
export function EditorText({ label, value, onChange }: Omit<FieldProps, "placeholder" | "isFigure">) {
  return (
    <Labelled label={label}>
      <TextArea label={label} placeholder="" rows={3} value={value} onChange={onChange} />
    </Labelled>
  );
}

export function Labelled({ label, children }: { readonly label: string; readonly children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the field among its children is its control
    <label className="editor-field">
      <span className="caption one-line">{label}</span>
      {children}
    </label>
  );
}

/** What the figures of the lines below it are. */
export function FigureColumns({ names }: { readonly names: readonly string[] }) {
  return (
    <p className="record-figures" aria-hidden>
      {names.map(name => (
        <span key={name} className="caption figure">
          {name}
        </span>
      ))}
    </p>
  );
}
