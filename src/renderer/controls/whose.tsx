import { createContext, type ReactNode, useContext, useId } from "react";

const Owner = createContext<string | null>(null);

interface WhoseProps {
  /** What tells it from the others at a glance, such as a number and a person. */
  readonly name: string;
  readonly children: ReactNode;
}

/**
 * What one of several alike has in it. A button there says whose it is, such as "Mark picked up SO-1041, Anna Reyes", to
 * whoever listens: they may have come to it without passing the rest of its row.
 */
export function Whose({ name, children }: WhoseProps) {
  const id = useId();
  return (
    <Owner value={id}>
      {children}
      <span id={id} hidden>
        {name}
      </span>
    </Owner>
  );
}

/** For each control: its own name, and then whose it is. */
export function useWhose(): { readonly id?: string; readonly "aria-labelledby"?: string } {
  const owner = useContext(Owner);
  const id = useId();
  return owner === null ? {} : { id, "aria-labelledby": `${id} ${owner}` };
}
